#include <algorithm>

#include "chat/public/LC_ChatController.h"
#include "stores/LC_SemaphoreManager.h"
#include "util/LC_Helper.h"

using enum Protocol::ChatChannelType;
using enum Protocol::WorldChannelType;

LC_ChatController::Version LC_ChatController::_latest(int32_t iChannel, int32_t iSubChannel) const {
  const auto found = m_kChatVersionMap.find({iChannel, iSubChannel});
  return found == m_kChatVersionMap.end() ? nullptr : found->second;
}

void LC_ChatController::Setpro_SubChannel(WorldChannelType eSubChannel) {
  m_eCurSubChannel = eSubChannel;
  if (eSubChannel == WCT_FOLLOW || eSubChannel == WCT_MY_TOPICS) ClearSubChatTitle(int32_t(eSubChannel));
  m_kProgressMap.erase(_key(CT_WORLD, eSubChannel));
}

void LC_ChatController::ReceiveChatVersion(const Protocol::ST_Chat_ChannelInfoList_PB& kList) {
  for (const auto& info : kList.list) {
    const auto version = std::make_shared<LC_ChatChannelVersion>(info->channle, info->childChannle);
    version->GetDataFromProtocol(*info);
    m_kChatVersionMap[{info->channle, info->childChannle}] = version;
  }
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_CHAT_CHANNEL_VERSION);
}

bool LC_ChatController::CheckChannelVersion(ChatChannelType eChannel, WorldChannelType eSubChannel) const {
  const auto [channel, subChannel] = _key(eChannel, eSubChannel);
  const Version latest = _latest(channel, subChannel);
  const auto progress = m_kProgressMap.find({channel, subChannel});
  return latest && progress != m_kProgressMap.end() && !progress->second.m_kRequest &&
         progress->second.m_ulTaken && latest->CompareVersion(*progress->second.m_ulTaken);
}

uint64_t LC_ChatController::GetDeltaVersionValue(int32_t iChannel, int32_t iSubChannel, bool& bServerReset,
                                                 uint64_t& ulNewVersion) const {
  ulNewVersion = GetNewVersion(iChannel, iSubChannel);
  const auto progress = m_kProgressMap.find({iChannel, iSubChannel});
  const uint64_t taken =
      progress == m_kProgressMap.end() ? ulNewVersion : progress->second.m_ulTaken.value_or(ulNewVersion);
  bServerReset = ulNewVersion < taken;
  return ulNewVersion - taken;
}

uint64_t LC_ChatController::GetNewVersion(int32_t iChannel, int32_t iSubChannel) const {
  const Version latest = _latest(iChannel, iSubChannel);
  return latest ? latest->m_ulVersion : 0;
}

uint64_t LC_ChatController::GetCurChannelNewVersion() const {
  return GetNewVersion(int32_t(m_eCurChannel), int32_t(m_eCurSubChannel));
}

uint32_t LC_ChatController::GetChatTitlePraiseCount(int32_t iChannel, int32_t iSubChannel,
                                                    uint64_t ulTitleID) const {
  const Version latest = _latest(iChannel, iSubChannel);
  return latest && latest->m_kPraiseMap.contains(ulTitleID) ? latest->m_kPraiseMap.at(ulTitleID) : 0;
}

void LC_ChatController::ResetChatChannelVersion(int32_t iChannel, int32_t iSubChannel, int32_t iType) {
  int32_t count = MAX_REQUEST_CHAT_COUNT;
  uint64_t version = 0;
  if (_isStream(ChatChannelType{iChannel})) {
    bool isReset = false;
    const uint64_t distance = GetDeltaVersionValue(iChannel, iSubChannel, isReset, version);
    if (!isReset) count = std::clamp(static_cast<int32_t>(distance), 1, MAX_REQUEST_CHAT_COUNT);
  }
  RequestChatTitleList(ChatChannelType{iChannel}, WorldChannelType{iSubChannel}, 0, count, version, iType);
}

void LC_ChatController::ResetChatChannelVersion_InMainUI(ChatChannelType eChannel,
                                                         WorldChannelType eSubChannel) {
  if (_isStream(eChannel)) eSubChannel = WCT_BEGIN;
  m_kWorldChatTitleMap.clear();
  m_kLeagueChatList.Clear();
  // This channel, and the one that is open, are fetched again.
  for (const Key& key : {_key(eChannel, eSubChannel), _key(m_eSeenChannel, m_eCurSubChannel)})
    if (const auto progress = m_kProgressMap.find(key);
        progress != m_kProgressMap.end() && key.first != int32_t(CT_WORLD_WX))
      progress->second.m_ulTaken = 0;
  RequestChatTitleList(eChannel, eSubChannel, 0, 2, GetCurChannelNewVersion(), TYPE_PAGE);
}
