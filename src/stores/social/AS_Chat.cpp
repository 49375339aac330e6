#include "stores/social/AS_Chat.h"

#include "chat/private/LC_SingleChatController.h"
#include "chat/public/LC_ChatController.h"
#include "protocol/Lists.h"
#include "stores/LC_SemaphoreManager.h"
#include "stores/StoreValue.h"
#include "util/LC_Helper.h"

using Protocol::FileBy;

static uint32_t MaxIndex(const Protocol::ST_PrivateChat_PB& chat) {
  return chat.ChatList.empty() ? 0 : static_cast<uint32_t>(chat.ChatList[0]->ID);
}

void AS_Chat::ReUse() {
  m_ulLastChatTime = 0;
  m_uiDayChatCount = 0;
  m_kFollowTitleMap.Clear();
  m_kMyTitleMap.Clear();
  m_kMyPrivateChatMap.Clear();
}

bool AS_Chat::_takeAnswer(const NW_DataForm& form) {
  const auto value = TakeValue<Protocol::ST_Asset_Chat_PB>(form, "as_chat");
  if (!value) return false;
  m_ulLastChatTime = value->lastChatTime;
  m_uiDayChatCount = value->dayChatCount;
  const Topics followed = std::exchange(
      m_kFollowTitleMap, FileBy(&Protocol::ST_Asset_Chat_Item_PB::titleID, value->followTitleIDList));
  for (const auto& [topic, mark] : followed)
    if (!IsFollowChatTitle(topic)) LC_ChatController::Instance()->RemoveFollow(topic);
  m_kMyTitleMap = FileBy(&Protocol::ST_Asset_Chat_Item_PB::titleID, value->myTitleIDList);
  const bool hadConversations = HaveChatMessage();
  _takeConversations(FileBy(&Protocol::ST_PrivateChat_PB::Uid, value->PrivateChatList));
  if (hadConversations || HaveChatMessage()) {
    LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_PRIVATE_CHAT);
    LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_PRIVATE_CHAT_MAIL);
  }
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_CHAT_ASSETS);
  return true;
}

// The messages of a deleted one go with it: those of a new one with the same player have the same indices.
void AS_Chat::_takeConversations(PrivateChats conversations) {
  std::vector<uint64_t> deleted;
  std::swap(m_kMyPrivateChatMap, conversations);
  for (const auto& [partner, former] : conversations) {
    const auto* present = m_kMyPrivateChatMap.Find(partner);
    const bool isNew = present && !(*present)->ChatList.empty() && MaxIndex(**present) < MaxIndex(*former);
    if (!present || isNew) deleted.push_back(partner);
  }
  if (!deleted.empty()) LC_SingleChatController::Instance()->DeleteChatData(deleted);
}

uint32_t AS_Chat::GetLastReplayCount(Protocol::WorldChannelType eSubChannel, uint64_t ulTitleID) const {
  const std::shared_ptr<Protocol::ST_Asset_Chat_Item_PB>* topic = nullptr;
  if (eSubChannel == Protocol::WorldChannelType::WCT_MY_TOPICS) topic = m_kMyTitleMap.Find(ulTitleID);
  if (eSubChannel == Protocol::WorldChannelType::WCT_FOLLOW) topic = m_kFollowTitleMap.Find(ulTitleID);
  return topic ? (*topic)->lastReplyCount : 0;
}

uint64_t AS_Chat::NewPrivateMessageCount() const {
  uint64_t count = 0;
  for (const auto& [user, chat] : m_kMyPrivateChatMap) count += chat->NewCount;
  return count;
}

bool AS_Chat::HaveNewChat(uint64_t ulUserID) const {
  const auto* chat = m_kMyPrivateChatMap.Find(ulUserID);
  return chat && (*chat)->NewCount != 0;
}

uint32_t AS_Chat::GetMaxIndex(uint64_t ulUserID) const {
  const auto* chat = m_kMyPrivateChatMap.Find(ulUserID);
  return chat ? MaxIndex(**chat) : 0;
}
