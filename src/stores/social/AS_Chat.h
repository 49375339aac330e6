#pragma once

#include <memory>

#include "engine/core/OrderedMap.h"
#include "protocol/Chat.h"
#include "stores/AS_Base.h"

// What the server keeps about the player's chats.
class AS_Chat : public AS_Base {
 public:
  using Topics = engine::OrderedMap<uint64_t, std::shared_ptr<Protocol::ST_Asset_Chat_Item_PB>>;
  using PrivateChats = engine::OrderedMap<uint64_t, std::shared_ptr<Protocol::ST_PrivateChat_PB>>;

  void ReUse() override;

  // ---- Topics of the world chat
  int32_t pro_FollowCount() const { return static_cast<int32_t>(m_kFollowTitleMap.Size()); }
  bool IsFollowChatTitle(uint64_t ulTitleID) const { return m_kFollowTitleMap.Has(ulTitleID); }
  bool IsMyTopicsChatTitle(uint64_t ulTitleID) const { return m_kMyTitleMap.Has(ulTitleID); }
  // 0 but for the channels of the player's own and followed topics.
  uint32_t GetLastReplayCount(Protocol::WorldChannelType eSubChannel, uint64_t ulTitleID) const;

  // ---- Private conversations, by the other player's id
  const PrivateChats& GetMyPrivateChatMap() const { return m_kMyPrivateChatMap; }
  bool HaveChatMessage() const { return !m_kMyPrivateChatMap.Empty(); }
  uint64_t NewPrivateMessageCount() const;
  bool HaveNewChat(uint64_t ulUserID) const;
  uint32_t GetMaxIndex(uint64_t ulUserID) const;

  uint64_t m_ulLastChatTime = 0;
  uint32_t m_uiDayChatCount = 0;
  Topics m_kFollowTitleMap;
  Topics m_kMyTitleMap;
  PrivateChats m_kMyPrivateChatMap;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;
  void _takeConversations(PrivateChats conversations);
};
