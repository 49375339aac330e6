#include "app/GameMain.h"
#include "chat/public/LC_ChatController.h"
#include "config/LC_DBHelper.h"
#include "net/NW_NetworkManager.h"
#include "net/NW_Request.h"
#include "stores/player/AS_UserInfo.h"
#include "stores/social/AS_League.h"
#include "ui/core/UI_TipManager.h"

using enum Protocol::ChatChannelType;
using enum Protocol::WorldChannelType;

namespace {

bool CheckLength(const std::string& content, int32_t limit) {
  constexpr int32_t textTooLong = 11000388;
  if (LC_ChatController::GetChatInputLength(content) <= limit) return true;
  UI_TipManager::Instance()->RegisterTipTask(LC_DBHelper::GetString(textTooLong, {std::to_string(limit)}));
  return false;
}

}  // namespace

void LC_ChatController::UpdateLogic(double fProcessTime) {
  if (m_eSeenChannel == CT_BEGIN || fProcessTime <= m_fLastRequestTime + REFRESH_CHAT_TIME_STEP) return;
  if (m_eSeenChannel == CT_ALLIANCE && !Store<AS_League>()->InLeague()) return;
  if (!NW_NetworkManager::Instance()->m_bConnected) return;  // the poll finds out when that is over
  m_fLastRequestTime = fProcessTime;
  RequestNews(m_eSeenChannel, m_eCurSubChannel);
  if (m_ulCurTitleID != 0 && m_kChatReplayMap[m_ulCurTitleID].m_kProgress.Wants(_boardVersion()))
    RequestMoreReplies(m_ulCurTitleID);
}

void LC_ChatController::RequestNews(ChatChannelType eChannel, WorldChannelType eSubChannel) {
  const Key key = _key(eChannel, eSubChannel);
  const Progress& progress = m_kProgressMap[key];
  const uint64_t latest = GetNewVersion(key.first, key.second);
  if (!progress.Wants(latest)) return;
  if (progress.m_ulTaken)
    ResetChatChannelVersion(key.first, key.second, TYPE_NEWS);
  else
    RequestChatTitleList(eChannel, eSubChannel, 0, MAX_REQUEST_CHAT_COUNT, latest, TYPE_PAGE);
}

void LC_ChatController::RequestMissing(ChatChannelType eChannel, int32_t iIndex) {
  const ChatStream& stream = _stream(eChannel);
  const auto index = static_cast<size_t>(iIndex);
  if (m_kProgressMap[_key(eChannel, WCT_BEGIN)].m_kMissingRequest || !stream.MayMissBefore(index)) return;
  RequestChatTitleList(eChannel, WCT_BEGIN, stream.Size() - index, MAX_REQUEST_CHAT_COUNT,
                       stream[index]->m_ulTitleID, TYPE_NEWS);
}

void LC_ChatController::RequestMoreReplies(uint64_t ulTitleID) {
  RequestChatReplayList(CT_WORLD, m_eCurSubChannel, ulTitleID, m_kChatReplayMap[ulTitleID].m_ulFetched,
                        MAX_REQUEST_CHAT_COUNT);
}

void LC_ChatController::RequestChatTitleList(ChatChannelType eChannel, WorldChannelType eSubChannel,
                                             uint64_t ulStartIndex, int32_t iCount, uint64_t ulVersion,
                                             int32_t iType) {
  const Key key = _key(eChannel, eSubChannel);
  const bool isNewest = ulStartIndex == 0;
  if (isNewest)
    m_kProgressMap[key].Ask(GetNewVersion(key.first, key.second),
                            _isStream(eChannel) ? _stream(eChannel).NewestId() : 0);
  const auto flag = [key, isNewest]() -> PendingRequest& {
    Progress& progress = Instance()->m_kProgressMap[key];
    return isNewest ? progress.m_kRequest : progress.m_kMissingRequest;
  };
  NW_Request::Send("getchattitlelist",
                   {NW_Param::Int("channel", eChannel), NW_Param::Int("subchannel", eSubChannel),
                    NW_Param::Int("type", iType), NW_Param::ULong("startindex", ulStartIndex),
                    NW_Param::Int("maxcount", iCount), NW_Param::ULong("chatversionid", ulVersion)},
                   _watch(flag));
}

void LC_ChatController::RequestChatReplayList(ChatChannelType eChannel, WorldChannelType /*eSubChannel*/,
                                              uint64_t ulTitleID, uint64_t ulStartIndex, int32_t iCount) {
  m_kChatReplayMap[ulTitleID].m_kProgress.Ask(_boardVersion());
  const auto flag = [ulTitleID]() -> PendingRequest& {
    return Instance()->m_kChatReplayMap[ulTitleID].m_kProgress.m_kRequest;
  };
  NW_Request::Send("getchatreplylist",
                   {NW_Param::Int("channel", eChannel), NW_Param::ULong("titleid", ulTitleID),
                    NW_Param::ULong("startindex", ulStartIndex), NW_Param::Int("maxcount", iCount)},
                   _watch(flag));
}

void LC_ChatController::SendChatTitleMessage(ChatChannelType eChannel, WorldChannelType eSubChannel,
                                             ChatContentType eType, const std::string& kContent,
                                             NW_Task::CallBack callback) {
  const int32_t limit = eChannel == CT_WORLD_WX   ? pro_WorldWeiXinChannelCententLimit()
                        : eChannel == CT_ALLIANCE ? pro_LeagueChannelContentLimit()
                                                  : pro_WorldChannelContentLimit();
  if (!CheckLength(kContent, limit)) return;
  NW_Request::Send("addchattitle",
                   {NW_Param::Int("channel", eChannel), NW_Param::Int("subchannel", eSubChannel),
                    NW_Param::Int("chattype", eType), NW_Param::String("chatcontent", kContent)},
                   std::move(callback));
}

bool LC_ChatController::SendChatReplyMessage(ChatChannelType eChannel, WorldChannelType eSubChannel,
                                             ChatContentType eType, uint64_t ulTitleID,
                                             const std::string& kContent, NW_Task::CallBack callback) {
  if (!CheckLength(kContent, pro_ReplyChannelContentLimit())) return false;
  m_kChatReplayMap[ulTitleID].m_bWantsAll = true;
  NW_Request::Send("addchatreply",
                   {NW_Param::Int("channel", eChannel), NW_Param::Int("subchannel", eSubChannel),
                    NW_Param::Int("chattype", eType), NW_Param::ULong("titleid", ulTitleID),
                    NW_Param::String("chatcontent", kContent)},
                   std::move(callback));
  return true;
}

std::optional<std::string> LC_ChatController::RequestTranslate(int32_t iChannel, int32_t iSubChannel,
                                                               uint64_t ulTitleID, int32_t iDataIndex,
                                                               const std::string& kContent,
                                                               Protocol::TranslateType eType,
                                                               uint32_t uiEntryIndex) {
  if (std::string known = GetTranslateResult(iChannel, iSubChannel, ulTitleID, eType, iDataIndex);
      !known.empty())
    return known;
  SendTranslate(eType, iChannel, iSubChannel, ulTitleID, kContent, uiEntryIndex);
  return std::nullopt;
}

void LC_ChatController::SendTranslate(Protocol::TranslateType eType, int32_t iChannel, int32_t iSubChannel,
                                      uint64_t ulTitleID, const std::string& kContent,
                                      uint32_t uiEntryIndex) {
  NW_Request::Send("translate",
                   {NW_Param::Int("translatetype", eType), NW_Param::Int("channel", iChannel),
                    NW_Param::Int("subchannel", iSubChannel), NW_Param::ULong("titleid", ulTitleID),
                    NW_Param::String("content", kContent), NW_Param::UInt("entryindex", uiEntryIndex),
                    NW_Param::UInt("languageid", Store<AS_UserInfo>()->LanguageCode())});
}
