#include "chat/public/LC_ChatController.h"

#include "protocol/Chat.h"
#include "stores/LC_SemaphoreManager.h"
#include "util/LC_Helper.h"

void LC_ChatController::ReceiveChatVersion(const Protocol::ST_Chat_ChannelInfoList_PB& kList) {
  for (const auto& channel : kList.list) m_kVersionMap[{channel->channle, channel->childChannle}] = channel;
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_CHAT_CHANNEL_VERSION);
}
