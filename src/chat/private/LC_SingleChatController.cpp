#include "chat/private/LC_SingleChatController.h"

#include <algorithm>

#include "app/GameMain.h"
#include "chat/public/LC_ChatController.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Unicode.h"
#include "net/NW_Request.h"
#include "stores/LC_SemaphoreManager.h"
#include "ui/core/UI_TipManager.h"
#include "util/LC_Helper.h"

using Messages = LC_SingleChatController::Messages;
using Protocol::ST_TranslateResult_PB;

namespace {

uint64_t PlayerId() {
  return GameMain::Instance()->GetPlayerId();
}

Messages ReadPage(const NW_DataForm& answer) {
  if (!answer.HaveKey("chatlist")) return {};
  const auto page = answer.GetProtocolBuff<Protocol::ST_PrivateChat_PB>("chatlist");
  return page ? page->ChatList : Messages();
}

Messages ReadOwnMessage(const NW_DataForm& answer) {
  if (!answer.HaveKey("mychat")) return {};
  const auto message = answer.GetProtocolBuff<Protocol::ST_PrivateChat_Content_PB>("mychat");
  return message && message->SenderUid == PlayerId() ? Messages{message} : Messages();
}

void Keep(LC_SingleChatController::Translations& translations, const ST_TranslateResult_PB& result,
          int32_t change) {
  translations[{result.titleID, result.chatEntryIndex}] = result.transResult;
  LC_Helper::MarkSemaphore(change, result.titleID, result.chatEntryIndex);
}

}  // namespace

LC_SingleChatController* LC_SingleChatController::Instance() {
  auto* chats = engine::PerGame<LC_SingleChatController>();
  if (chats->m_nPlayerId != PlayerId()) {
    *chats = {};
    chats->m_nPlayerId = PlayerId();
  }
  return chats;
}

void LC_SingleChatController::Init() {
  if (const auto* row = LC_DBManager::Instance()->m_kCSVGameConfig->GetEntryPtr(65))
    m_nGetChatCountOnce = static_cast<uint32_t>(row->ValueInt);
}

// ---------------------------------------------------------------- requests

void LC_SingleChatController::_send(const char* name, uint64_t nTargetUid, NW_Params params, Reader read,
                                    int32_t iChange, NW_Task::CallBack callback) {
  params.insert(params.begin(), NW_Param::ULong("targetuid", nTargetUid));
  const auto onAnswer = [pending = m_bWaitingChatData.Watch(), player = m_nPlayerId, deletions = m_nDeletions,
                         nTargetUid, read, iChange, callback = std::move(callback)](NW_Task* task) {
    LC_SingleChatController& chats = *Instance();
    if (chats.m_nPlayerId != player) return false;
    chats.m_bWaitingChatData.End();
    callback(task);
    if (!NW_Request::IsAccepted(*task) || chats.m_nDeletions != deletions) return false;
    const Messages messages = read(*task->m_kResponseData);
    for (const Message& message : messages) {
      chats.m_kChatDataMap[nTargetUid][message->ID] = message;
      LC_ChatController::Instance()->TellIfOwn(message->SenderUid,
                                               {Protocol::ChatChannelType::CT_USER, nTargetUid},
                                               message->Content, message->Time);
    }
    if (!messages.empty()) LC_Helper::MarkSemaphore(iChange, nTargetUid);
    return true;
  };
  NW_Request::Send(name, std::move(params), onAnswer);
}

void LC_SingleChatController::RequireChatRecordData(uint64_t nTargetUid, uint32_t nStartIndex) {
  constexpr int32_t change = LC_SemaphoreManager::ST_PRIVATE_CHAT_RECORD_MESSAGE;
  if (IsWaiting()) return;
  if (_find(nTargetUid, nStartIndex) && _find(nTargetUid, _lowestOfPage(nStartIndex)))
    return LC_Helper::MarkSemaphore(change, nTargetUid);
  _send("getPrivateChats", nTargetUid,
        {NW_Param::UInt("startIdx", nStartIndex), NW_Param::UInt("maxcount", m_nGetChatCountOnce)}, ReadPage,
        change);
}

void LC_SingleChatController::RequireNewChatData(uint64_t nTargetUid) {
  if (IsWaiting()) return;
  _send("getNewPrivateChat", nTargetUid, {}, ReadPage, LC_SemaphoreManager::ST_PRIVATE_CHAT_NEW_MESSAGE);
}

bool LC_SingleChatController::SendChatMessage(uint64_t nTargetUid, const std::string& strInput,
                                              NW_Task::CallBack callback) {
  if (IsWaiting() || !CheckInput(strInput)) return false;
  _send("addPrivateChat", nTargetUid, {NW_Param::String("content", strInput)}, ReadOwnMessage,
        LC_SemaphoreManager::ST_PRIVATE_CHAT_NEW_MESSAGE, std::move(callback));
  return true;
}

bool LC_SingleChatController::CheckInput(const std::string& strInput) {
  constexpr int32_t textEmpty = 11000401, textTooLong = 11000400;
  const auto* limit = LC_DBManager::Instance()->m_kCSVGameConfig->GetEntryPtr(66);
  if (engine::IsBlank(strInput))
    UI_TipManager::Instance()->RegisterTipTask(textEmpty);
  else if (limit && std::cmp_less(limit->ValueInt, engine::Utf16Length(strInput)))
    UI_TipManager::Instance()->RegisterTipTask(
        LC_DBHelper::GetString(textTooLong, {std::to_string(limit->ValueInt)}));
  else
    return true;
  return false;
}

// ---------------------------------------------------------------- what is known

LC_SingleChatController::Message LC_SingleChatController::_find(uint64_t nUid, uint64_t nIndex) const {
  const auto conversation = m_kChatDataMap.find(nUid);
  if (conversation == m_kChatDataMap.end()) return nullptr;
  const auto message = conversation->second.find(nIndex);
  return message == conversation->second.end() ? nullptr : message->second;
}

uint32_t LC_SingleChatController::_lowestOfPage(uint32_t nStartIndex) const {
  return nStartIndex - std::min(nStartIndex, m_nGetChatCountOnce - 1);
}

Messages LC_SingleChatController::GetRecordChatData(uint64_t nUid, uint32_t nStartIndex) const {
  Messages page;
  while (page.size() <= nStartIndex - _lowestOfPage(nStartIndex)) {
    const Message message = _find(nUid, nStartIndex - page.size());
    if (!message) break;
    page.push_back(message);
  }
  return page;
}

Messages LC_SingleChatController::GetNewChatData(uint64_t nUid, uint32_t nStartIndex) const {
  Messages run;
  while (const Message message = _find(nUid, nStartIndex + run.size())) run.push_back(message);
  std::ranges::reverse(run);
  return run;
}

void LC_SingleChatController::DeleteChatData(const std::vector<uint64_t>& kUidList) {
  ++m_nDeletions;
  for (const uint64_t partner : kUidList) {
    m_kChatDataMap.erase(partner);
    // A new conversation with him uses the same indices again.
    std::erase_if(m_kTranslateDataMap, [&](const auto& each) { return each.first.first == partner; });
  }
}

// ---------------------------------------------------------------- translations

bool LC_SingleChatController::GetTranslate(const std::string& strContent, uint64_t nSenderId,
                                           uint64_t nContentId, std::string& strResult, bool bMail) const {
  using enum Protocol::ChatChannelType;
  const auto index = static_cast<uint32_t>(nContentId);
  const Translations& translations = bMail ? m_kTranslateMultiMailMap : m_kTranslateDataMap;
  const auto found = translations.find({nSenderId, index});
  strResult = found == translations.end() ? std::string() : found->second;
  if (!strResult.empty()) return true;
  LC_ChatController::SendTranslate(Protocol::TranslateType::TT_CHAT_ENTRY,
                                   int32_t(bMail ? CT_MULTI_MAIL : CT_USER), -1, nSenderId, strContent,
                                   index);
  return false;
}

void LC_SingleChatController::OnReceiveTranslateCallback(const ST_TranslateResult_PB& kResult) {
  Keep(m_kTranslateDataMap, kResult, LC_SemaphoreManager::ST_PRIVATE_CHAT_TRANSLATE);
}
void LC_SingleChatController::OnReceiveMultiMailTranslateCallback(const ST_TranslateResult_PB& kResult) {
  Keep(m_kTranslateMultiMailMap, kResult, LC_SemaphoreManager::ST_MULTI_MAIL_TRANSLATE);
}
