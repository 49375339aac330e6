#pragma once

#include <cstdint>
#include <map>

#include "protocol/Chat.h"

// How far a channel and sub-channel had got on the server when it last told.
struct LC_ChatChannelVersion {
  LC_ChatChannelVersion(int32_t iChannel, int32_t iSubChannel)
      : m_iChatChannel(iChannel), m_iSubChannel(iSubChannel) {}

  bool IsOf(int32_t iChannel, int32_t iSubChannel) const {
    return m_iChatChannel == iChannel && m_iSubChannel == iSubChannel;
  }
  void GetDataFromProtocol(const Protocol::ST_Chat_ChannelInfo_PB& kInfo) {
    if (!IsOf(kInfo.channle, kInfo.childChannle)) return;
    m_ulVersion = kInfo.version;
    for (const auto& topic : kInfo.worldChatTitleList)
      if (topic->chatTitleID != 0 && topic->praiseCount != 0)
        m_kPraiseMap[topic->chatTitleID] = topic->praiseCount;
  }
  bool CompareVersion(uint64_t ulVersion) const { return ulVersion != m_ulVersion; }  // whether it differs

  int32_t m_iChatChannel;
  int32_t m_iSubChannel;
  uint64_t m_ulVersion = 0;                   // counts the messages
  std::map<uint64_t, uint32_t> m_kPraiseMap;  // by topic
};
