#include "chat/public/LC_ChatController.h"

#include <algorithm>

#include "app/GameMain.h"
#include "config/LC_DBManager.h"
#include "engine/core/Class.h"
#include "net/NW_Task.h"
#include "stores/LC_SemaphoreManager.h"
#include "util/LC_Helper.h"

using enum Protocol::ChatChannelType;
using enum Protocol::WorldChannelType;
using enum Protocol::TranslateType;
using Title = LC_ChatController::Title;
using Reply = LC_ChatController::Reply;

namespace {

Title NewTitle(int32_t channel, int32_t subChannel, const Protocol::ST_Chat_Title_PB& data) {
  const auto title = std::make_shared<LC_ChatTitle>();
  title->m_iChatChannel = channel;
  title->m_iSubChannel = subChannel;
  title->GetDataFromLogic(data);
  LC_ChatController::Instance()->TellIfOwn(data.senderID, {Protocol::ChatChannelType{channel}, 0},
                                           data.chatContent, data.sendTime);
  return title;
}

Title FindTopic(const std::vector<Title>& topics, uint64_t id) {
  const auto found = std::ranges::find(topics, id, &LC_ChatTitle::m_ulTitleID);
  return found == topics.end() ? nullptr : *found;
}

}  // namespace

void LC_ChatController::Init() {
  m_kWorldChatTitleMap.clear();
  m_kLeagueChatList.Clear();
  m_kWorldWeiXinChatList.Clear();
  m_kProgressMap.clear();
  m_kChatVersionMap.clear();
  m_bAutoTranslate = false;
}

void LC_ChatController::ReUse() {
  Setpro_CurChannel(CT_BEGIN);
  m_eCurSubChannel = WCT_BEGIN;
  m_ulCurTitleID = 0;
  m_kWorldChatTitleMap.clear();
  m_kLeagueChatList.Clear();
  m_kChatReplayMap.clear();
  std::erase_if(m_kProgressMap, [](const auto& each) { return each.first.first != int32_t(CT_WORLD_WX); });
}

void LC_ChatController::Setpro_AutoTranslate(bool bOn) {
  m_bAutoTranslate = bOn;
  for (const auto& [subChannel, topics] : m_kWorldChatTitleMap)
    for (const Title& topic : topics) topic->Setpro_TranslateState(bOn);
}

int32_t LC_ChatController::_setting(int32_t& iCached, int32_t iRow) {
  if (iCached > 0) return iCached;
  if (const auto* row = LC_DBManager::Instance()->m_kCSVGameConfig->GetEntryPtr(iRow))
    iCached = row->ValueInt;
  return iCached;
}

// ---------------------------------------------------------------- reading

const ChatStream& LC_ChatController::_stream(ChatChannelType eChannel) const {
  return eChannel == CT_ALLIANCE ? m_kLeagueChatList : m_kWorldWeiXinChatList;
}

const std::vector<Title>& LC_ChatController::_topics(ChatChannelType eChannel,
                                                     WorldChannelType eSubChannel) const {
  static const std::vector<Title> none;
  const auto found = m_kWorldChatTitleMap.find(static_cast<int32_t>(eSubChannel));
  return eChannel == CT_WORLD && found != m_kWorldChatTitleMap.end() ? found->second : none;
}

int32_t LC_ChatController::GetChatTitleCount(ChatChannelType eChannel, WorldChannelType eSubChannel) const {
  return static_cast<int32_t>(_isStream(eChannel) ? _stream(eChannel).Size()
                                                  : _topics(eChannel, eSubChannel).size());
}

Title LC_ChatController::GetChatTitle(ChatChannelType eChannel, WorldChannelType eSubChannel,
                                      int32_t iIndex) const {
  if (iIndex < 0 || iIndex >= GetChatTitleCount(eChannel, eSubChannel)) return nullptr;
  const auto index = static_cast<size_t>(iIndex);
  return _isStream(eChannel) ? _stream(eChannel)[index] : _topics(eChannel, eSubChannel)[index];
}

Title LC_ChatController::FindChatTitle(ChatChannelType eChannel, WorldChannelType eSubChannel,
                                       uint64_t ulTitleID) const {
  return _isStream(eChannel) ? _stream(eChannel).Find(ulTitleID)
                             : FindTopic(_topics(eChannel, eSubChannel), ulTitleID);
}

int32_t LC_ChatController::FindChatTitleIndex(ChatChannelType eChannel, WorldChannelType eSubChannel,
                                              uint64_t ulTitleID) const {
  if (_isStream(eChannel)) return _stream(eChannel).IndexOf(ulTitleID);
  const std::vector<Title>& topics = _topics(eChannel, eSubChannel);
  const auto found = std::ranges::find(topics, ulTitleID, &LC_ChatTitle::m_ulTitleID);
  return found == topics.end() ? -1 : static_cast<int32_t>(found - topics.begin());
}

std::vector<Title> LC_ChatController::GetNewestChatTitleList(ChatChannelType eChannel) const {
  if (!_isStream(eChannel)) return _topics(eChannel, WCT_NEWEST);
  std::vector<Title> messages;
  const ChatStream& rows = _stream(eChannel);
  for (size_t i = rows.Size(); i-- > 0;)
    if (!rows[i]->IsTimeLineGap()) messages.push_back(rows[i]);
  return messages;
}

uint64_t LC_ChatController::GetLocalMinChatTitleVersion(ChatChannelType eChannel) const {
  return _isStream(eChannel) && _stream(eChannel).Size() > 0 ? _stream(eChannel)[0]->m_ulTitleID : 0;
}

const std::vector<Reply>& LC_ChatController::_replies(uint64_t ulTitleID) const {
  static const std::vector<Reply> none;
  const auto found = m_kChatReplayMap.find(ulTitleID);
  return found == m_kChatReplayMap.end() ? none : found->second.m_kReplies;
}

Reply LC_ChatController::_findReply(uint64_t ulTitleID, uint32_t uiEntryIndex) const {
  const std::vector<Reply>& replies = _replies(ulTitleID);
  const auto found = std::ranges::lower_bound(replies, uiEntryIndex, {}, &LC_ChatReplay::m_uiEntryIndex);
  return found != replies.end() && (*found)->m_uiEntryIndex == uiEntryIndex ? *found : nullptr;
}

int32_t LC_ChatController::GetChatReplayCount(uint64_t ulTitleID) const {
  return static_cast<int32_t>(_replies(ulTitleID).size());
}

Reply LC_ChatController::GetChatReplay(uint64_t ulTitleID, int32_t iIndex) const {
  if (iIndex < 0 || iIndex >= GetChatReplayCount(ulTitleID)) return nullptr;
  return _replies(ulTitleID)[static_cast<size_t>(iIndex)];
}

std::string LC_ChatController::GetTranslateResult(int32_t iChannel, int32_t iSubChannel, uint64_t ulTitleID,
                                                  Protocol::TranslateType eType, int32_t iDataIndex) const {
  std::shared_ptr<ChatRecord> record;
  if (eType == TT_CHAT_ENTRY) record = GetChatReplay(ulTitleID, iDataIndex);
  if (eType == TT_CHAT_TITLE)
    record = GetChatTitle(ChatChannelType{iChannel}, WorldChannelType{iSubChannel}, iDataIndex);
  return record ? record->m_kTranslateResult : std::string();
}

// ---------------------------------------------------------------- answers

void LC_ChatController::TellIfOwn(uint64_t ulSenderID, const Place& kPlace, const std::string& kContent,
                                  uint64_t ulSendTime) {
  if (ulSenderID == GameMain::Instance()->GetPlayerId())
    OwnMessageCame.RaiseGuarded(kPlace, kContent, ulSendTime);
}

ChatStream& LC_ChatController::_openStream(ChatChannelType eChannel) {
  const bool isAlliance = eChannel == CT_ALLIANCE;
  ChatStream& stream = isAlliance ? m_kLeagueChatList : m_kWorldWeiXinChatList;
  stream.SetInterval(isAlliance ? pro_LeagueMsgTimeInterval() : pro_WorldWeXinMsgTimeInterval());
  return stream;
}

void LC_ChatController::ReceiveChatTitle(int32_t iChannel, int32_t iSubChannel,
                                         const Protocol::ST_Chat_Title_PB& kTitle) {
  const ChatChannelType channel{iChannel};
  const Title title = NewTitle(iChannel, iSubChannel, kTitle);
  if (_isStream(channel) && !_openStream(channel).Add(title)) return;
  if (channel == CT_WORLD && !FindChatTitle(channel, WorldChannelType{iSubChannel}, title->m_ulTitleID)) {
    std::vector<Title>& topics = m_kWorldChatTitleMap[iSubChannel];
    topics.insert(topics.begin(), title);
  }
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_CHAT_CHANNEL_TITLE, 1);
}

void LC_ChatController::ReceiveChatTitleList(const Protocol::ST_Chat_TitleList_PB& kList,
                                             uint64_t ulStartIndex, uint64_t ulVersion) {
  const ChatChannelType channel{kList.channle};
  const bool isNewest = ulStartIndex == 0;
  Progress& progress = m_kProgressMap[_key(channel, WorldChannelType{kList.subChannel})];
  if (_isStream(channel)) {
    ChatStream& stream = _openStream(channel);
    std::vector<Title> page;
    uint64_t newest = 0;
    for (const auto& data : kList.titleList) {
      page.push_back(NewTitle(kList.channle, kList.subChannel, *data));
      newest = std::max(newest, data->titleID);
    }
    if (isNewest && newest > 0 && newest < progress.m_ulNewestID) stream.Clear();  // the server counts anew
    stream.AddPage(page, isNewest ? 0 : ulVersion);
  } else if (channel == CT_WORLD) {
    _mergeTopics(kList, isNewest);
  }
  isNewest ? progress.Take() : progress.m_kMissingRequest.End();
}

// What is known gets its present figures. The newest go before the others; unless the last of the page was
// known, some may lie between, so what follows is fetched again.
void LC_ChatController::_mergeTopics(const Protocol::ST_Chat_TitleList_PB& kList, bool bNewest) {
  std::vector<Title>& topics = m_kWorldChatTitleMap[kList.subChannel];
  std::vector<Title> page;
  bool isLastKnown = true;
  for (const auto& data : kList.titleList) {
    const Title known = FindTopic(topics, data->titleID);
    if (known) known->GetDataFromLogic(*data);
    isLastKnown = known != nullptr;
    if (bNewest && known) std::erase(topics, known);
    if (bNewest || !known) page.push_back(known ? known : NewTitle(kList.channle, kList.subChannel, *data));
  }
  if (bNewest && !isLastKnown) topics.clear();
  topics.insert(bNewest ? topics.begin() : topics.end(), page.begin(), page.end());
}

void LC_ChatController::_addReply(int32_t iChannel, uint64_t ulTitleID,
                                  const Protocol::ST_Chat_Entry_PB& kEntry) {
  const auto reply = std::make_shared<LC_ChatReplay>();
  reply->m_iChatChannel = iChannel;
  reply->m_ulMainTitleID = ulTitleID;
  reply->GetDataFromLogic(kEntry);
  TellIfOwn(kEntry.senderID, {CT_WORLD, ulTitleID}, kEntry.chatContent, kEntry.sendTime);
  std::vector<Reply>& replies = m_kChatReplayMap[ulTitleID].m_kReplies;
  replies.insert(std::ranges::upper_bound(replies, kEntry.entryIndex, {}, &LC_ChatReplay::m_uiEntryIndex),
                 reply);
}

void LC_ChatController::ReceiveChatReplay(int32_t iChannel, uint64_t ulTitleID,
                                          const Protocol::ST_Chat_Entry_PB& kEntry) {
  if (_findReply(ulTitleID, kEntry.entryIndex)) return;
  _addReply(iChannel, ulTitleID, kEntry);
  for (const auto& [subChannel, topics] : m_kWorldChatTitleMap)
    if (const Title topic = FindTopic(topics, ulTitleID)) ++topic->m_uiReplyCount;
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_CHAT_CHANNEL_ENTRY, 1);
}

void LC_ChatController::ReceiveChatReplayList(const Protocol::ST_Chat_EntryList_PB& kList,
                                              uint64_t ulStartIndex) {
  const int32_t before = GetChatReplayCount(kList.titleID);
  for (const auto& entry : kList.entryList)
    if (!_findReply(kList.titleID, entry->entryIndex)) _addReply(kList.channle, kList.titleID, *entry);
  Thread& thread = m_kChatReplayMap[kList.titleID];
  thread.m_ulFetched = std::max(thread.m_ulFetched, ulStartIndex + kList.entryList.size());
  thread.m_bMayHaveMore = kList.entryList.size() >= MAX_REQUEST_CHAT_COUNT;
  if (thread.m_bMayHaveMore && thread.m_bWantsAll)
    thread.m_kProgress.m_kRequest.End();
  else
    thread.m_kProgress.Take();
  const auto known = static_cast<uint32_t>(thread.m_kReplies.size());
  if (std::cmp_equal(known, before)) return;
  for (const auto& [subChannel, topics] : m_kWorldChatTitleMap)
    if (const Title topic = FindTopic(topics, kList.titleID))
      topic->m_uiReplyCount = std::max(topic->m_uiReplyCount, known);
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_CHAT_CHANNEL_ENTRY);
}

void LC_ChatController::ReceivePriase(uint64_t ulTitleID, uint32_t uiPraiseCount) {
  for (const auto& [subChannel, topics] : m_kWorldChatTitleMap)
    if (const Title topic = FindTopic(topics, ulTitleID)) {
      topic->m_uiPraiseCount = std::max(topic->m_uiPraiseCount, uiPraiseCount);
      topic->m_uiPriaised = 1;
    }
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_CHAT_CHANNEL_VERSION, 1);
}

bool LC_ChatController::RemoveFollow(uint64_t ulTitleID) {
  const Title topic = FindChatTitle(CT_WORLD, WCT_FOLLOW, ulTitleID);
  if (!topic) return false;
  std::erase(m_kWorldChatTitleMap[static_cast<int32_t>(WCT_FOLLOW)], topic);
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_CHAT_CHANNEL_TITLE);
  return true;
}

void LC_ChatController::ReceiveTranslate(const Protocol::ST_TranslateResult_PB& kResult) {
  const auto type = static_cast<Protocol::TranslateType>(kResult.translateType);
  std::shared_ptr<ChatRecord> record;
  if (type == TT_CHAT_ENTRY) record = _findReply(kResult.titleID, kResult.chatEntryIndex);
  if (type == TT_CHAT_TITLE)
    record = FindChatTitle(ChatChannelType{kResult.channelID}, WorldChannelType{kResult.subChannelID},
                           kResult.titleID);
  if (!record) return;
  record->m_kTranslateResult = kResult.transResult;
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_ASSET_CHAT_TRANSLATE, kResult.titleID,
                           kResult.chatEntryIndex);
}

void Describe(engine::Class<LC_ChatController>& type) {
  using T = LC_ChatController;
  using Channel = T::ChatChannelType;
  using SubChannel = T::WorldChannelType;
  using enum T::ShareType;
  type.Scriptable()
      .New<>()
      .Enum<LST_WORLD, LST_LEAGUE, LST_WORLD_WX>()
      .StaticProperty<&T::Instance>()
      .StaticProperty<&T::SYSTEM_HEAD_ICON,
                      [](std::string icon) { T::Instance()->m_kSystemHeadIcon = std::move(icon); }>()
      .Method<&T::ReUse>()
      .Property<&T::pro_CurChannel, &T::Setpro_CurChannel>()
      .Property<&T::pro_SubChannel, &T::Setpro_SubChannel>()
      .Method<&T::GetLastChannelType>()
      .Method<&T::SetLastChannelType>()
      .Method<&T::GetNewestChatTitleList>()
      .Method<&T::GetTranslateResult>()
      .Method<&T::RequestChatTitleList>()
      .Method<&T::SendChatTitleMessage>()
      .Method<[](T& chat, Channel channel, SubChannel subChannel, T::ChatContentType kind,
                 const std::string& text) { chat.SendChatTitleMessage(channel, subChannel, kind, text); }>(
          "SendChatTitleMessage")
      .Method<&T::CheckChannelVersion>()
      .Method<[](T& chat, Channel channel, SubChannel subChannel, bool /*unused*/) {
        return chat.CheckChannelVersion(channel, subChannel);
      }>("CheckChannelVersion")
      .Method<&T::GetNewVersion>()
      .Method<&T::GetCurChannelNewVersion>()
      .Method<&T::ResetChatChannelVersion>()
      .Method<&T::ResetChatChannelVersion_InMainUI>()
      .Method<engine::Overload<T::ShareType>(&T::ShareLocation)>()
      .Method<engine::Overload<T::ShareType, int32_t, int32_t, int32_t>(&T::ShareLocation)>()
      .Method<&T::ShareBattleReport>()
      .Method<&T::ShareMarch>()
      .Method<&T::ShareLeagueSecretChest>()
      .Method<&T::ParseChatContent>()
      .Method<&T::ParseSystemMessage>()
      .Static<&T::IsBattleReportShare>()
      .Static<&T::IsLeagueSecretChestShare>()
      .Static<&T::IsLocationShare>()
      .Static<&T::SubStringShow>()
      .Static<&T::SubStringHref>()
      .Static<&T::SubStringURL>();
}
