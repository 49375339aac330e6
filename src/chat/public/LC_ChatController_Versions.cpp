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

void LC_ChatController::_makeLatestCurrent(int32_t iChannel, int32_t iSubChannel) {
  if (const Version latest = _latest(iChannel, iSubChannel))
    m_kCurVersionMap[iChannel] = m_kCurVersion = latest;
}

void LC_ChatController::Setpro_CurChannel(ChatChannelType eChannel) {
  m_eCurChannel = eChannel;
  // A stream goes on from where it was last fetched.
  if (_isStream(eChannel) && _latest(int32_t(eChannel), 0))
    m_kCurVersion = m_kCurVersionMap.at(int32_t(eChannel));
}

void LC_ChatController::Setpro_SubChannel(WorldChannelType eSubChannel) {
  m_eCurSubChannel = eSubChannel;
  if (eSubChannel == WCT_FOLLOW || eSubChannel == WCT_MY_TOPICS) ClearSubChatTitle(int32_t(eSubChannel));
  if (m_eCurChannel != CT_WORLD) return;
  if (const Version latest = _latest(int32_t(CT_WORLD), int32_t(eSubChannel))) m_kCurVersion = latest;
}

void LC_ChatController::ReceiveChatVersion(const Protocol::ST_Chat_ChannelInfoList_PB& kList) {
  for (const auto& info : kList.list) {
    const auto version = std::make_shared<LC_ChatChannelVersion>(info->channle, info->childChannle);
    version->GetDataFromProtocol(*info);
    m_kChatVersionMap[{info->channle, info->childChannle}] = version;
    m_kCurVersionMap.try_emplace(info->channle, version);
  }
  if (!m_kCurVersion && _isStream(m_eCurChannel)) _makeLatestCurrent(int32_t(m_eCurChannel), 0);
  if (!m_kCurVersion && m_eCurChannel == CT_WORLD)
    _makeLatestCurrent(int32_t(CT_WORLD), int32_t(m_eCurSubChannel));
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_CHAT_CHANNEL_VERSION);
}

bool LC_ChatController::CheckChannelVersion(ChatChannelType eChannel, WorldChannelType eSubChannel) const {
  const int32_t channel = int32_t(eChannel), subChannel = _isStream(eChannel) ? 0 : int32_t(eSubChannel);
  const Version latest = _latest(channel, subChannel);
  return latest && m_kCurVersion && m_kCurVersion->IsOf(channel, subChannel) &&
         m_kCurVersion->CompareVersion(latest->m_ulVersion);
}

uint64_t LC_ChatController::GetDeltaVersionValue(int32_t iChannel, int32_t iSubChannel, bool& bServerReset,
                                                 uint64_t& ulNewVersion) const {
  bServerReset = false;
  ulNewVersion = 0;
  const Version latest = _latest(iChannel, iSubChannel);
  if (!m_kCurVersion || !latest) return 0;
  ulNewVersion = latest->m_ulVersion;
  bServerReset = ulNewVersion < m_kCurVersion->m_ulVersion;
  return m_kCurVersion->IsOf(iChannel, iSubChannel) ? ulNewVersion - m_kCurVersion->m_ulVersion : 0;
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
  _makeLatestCurrent(iChannel, iSubChannel);
}

void LC_ChatController::ResetChatChannelVersion_InMainUI(ChatChannelType eChannel,
                                                         WorldChannelType eSubChannel) {
  if (_isStream(eChannel)) eSubChannel = WCT_BEGIN;
  m_kWorldChatTitleMap.clear();
  m_kLeagueChatList.Clear();
  RequestChatTitleList(eChannel, eSubChannel, 0, 2, GetCurChannelNewVersion(), 0);
  _makeLatestCurrent(int32_t(eChannel), int32_t(eSubChannel));
}
