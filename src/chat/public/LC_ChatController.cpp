#include "chat/public/LC_ChatController.h"

#include <algorithm>

#include "engine/ui/text/Text.h"
#include "protocol/Chat.h"
#include "stores/LC_SemaphoreManager.h"
#include "util/LC_Helper.h"

namespace {

constexpr LC_ChatController::Channel followed{1, 3};  // topics, on the world's board

// Adds what isn't there yet.
template <class T, class Id>
bool Merge(std::vector<T>& known, const std::vector<T>& news, Id id) {
  const size_t before = known.size();
  for (const T& each : news)
    if (each && std::ranges::none_of(known, [&](const T& other) { return (*other).*id == (*each).*id; }))
      known.push_back(each);
  return known.size() > before;
}

}  // namespace

void LC_ChatController::ReceiveChatVersion(const Protocol::ST_Chat_ChannelInfoList_PB& kList) {
  for (const auto& channel : kList.list) m_kVersionMap[{channel->channle, channel->childChannle}] = channel;
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_CHAT_CHANNEL_VERSION);
}

void LC_ChatController::ReceiveChatTitle(int32_t iChannel, int32_t iSubChannel, const Title& kTitle) {
  std::vector<Title>& titles = m_kTitleMap[{iChannel, iSubChannel}];
  titles.insert(titles.begin(), kTitle);
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_CHAT_CHANNEL_TITLE, 1);
}

void LC_ChatController::ReceiveChatTitleList(const Protocol::ST_Chat_TitleList_PB& kList) {
  Merge(m_kTitleMap[{kList.channle, kList.subChannel}], kList.titleList,
        &Protocol::ST_Chat_Title_PB::titleID);
}

void LC_ChatController::ReceiveChatReplay(int32_t /*iChannel*/, uint64_t ulTitleID, const Entry& kEntry) {
  m_kChatReplayMap[ulTitleID].push_back(kEntry);
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_CHAT_CHANNEL_ENTRY, 1);
}

void LC_ChatController::ReceiveChatReplayList(const Protocol::ST_Chat_EntryList_PB& kList) {
  if (Merge(m_kChatReplayMap[kList.titleID], kList.entryList, &Protocol::ST_Chat_Entry_PB::entryIndex))
    LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_CHAT_CHANNEL_ENTRY);
}

void LC_ChatController::ReceivePriase(uint64_t ulTitleID, uint32_t uiPraiseCount) {
  for (const auto& [channel, titles] : m_kTitleMap)
    for (const Title& title : titles)
      if (title->titleID == ulTitleID && title->praiseCount != uiPraiseCount) {
        title->praiseCount = uiPraiseCount;
        title->praised = 1;
      }
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_CHAT_CHANNEL_VERSION, 1);
}

bool LC_ChatController::RemoveFollow(uint64_t ulTitleID) {
  const auto isIt = [ulTitleID](const Title& title) { return title->titleID == ulTitleID; };
  if (!std::erase_if(m_kTitleMap[followed], isIt)) return false;
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_CHAT_CHANNEL_TITLE);
  return true;
}

void LC_ChatController::ReceiveTranslate(const Protocol::ST_TranslateResult_PB& kResult) {
  m_kTranslations[{kResult.titleID, kResult.chatEntryIndex}] = kResult.transResult;
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_ASSET_CHAT_TRANSLATE, kResult.titleID,
                           kResult.chatEntryIndex);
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
