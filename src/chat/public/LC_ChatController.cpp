#include "chat/public/LC_ChatController.h"

#include <algorithm>

#include "engine/ui/text/Text.h"
#include "protocol/Chat.h"
#include "stores/LC_SemaphoreManager.h"
#include "util/LC_Helper.h"

void LC_ChatController::ReceiveChatVersion(const Protocol::ST_Chat_ChannelInfoList_PB& kList) {
  for (const auto& channel : kList.list) m_kVersionMap[{channel->channle, channel->childChannle}] = channel;
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_CHAT_CHANNEL_VERSION);
}

void LC_ChatController::SetTextContentAlpha(engine::Text* kText, std::string_view kSourcesContent,
                                            int32_t iAlpha) {
  if (!kText || kSourcesContent.empty()) return;
  constexpr std::string_view tag = "<color=", digits = "0123456789abcdef";
  constexpr size_t opaque = 7;  // "#rrggbb"
  const int alpha = std::clamp(iAlpha, 0, 255);
  std::string text;
  size_t from = 0;
  bool isChanged = false;
  for (size_t start = 0; (start = kSourcesContent.find(tag, start)) != std::string_view::npos;) {
    start += tag.size();
    const size_t end = kSourcesContent.find('>', start);
    if (end == std::string_view::npos) break;
    if (end - start < opaque) continue;
    text += kSourcesContent.substr(from, start + opaque - from);
    text += {digits[alpha / 16], digits[alpha % 16]};
    from = end;
    isChanged = true;
  }
  if (isChanged) kText->SetContent(text.append(kSourcesContent.substr(from)));
}
