#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Singletons.h"

namespace engine {
class Text;
}
namespace Protocol {
struct ST_Chat_ChannelInfo_PB;
struct ST_Chat_ChannelInfoList_PB;
struct ST_Chat_Entry_PB;
struct ST_Chat_EntryList_PB;
struct ST_Chat_Title_PB;
struct ST_Chat_TitleList_PB;
struct ST_TranslateResult_PB;
}  // namespace Protocol

// The public chat: what the server has told of it. Changes are marked.
class LC_ChatController {
 public:
  // Of links to reports and to places.
  static constexpr engine::Color m_kBattleReportColor{0, 96 / 255.0f, 1, 1};
  static constexpr engine::Color m_kLocationReportColor{165 / 255.0f, 103 / 255.0f, 13 / 255.0f, 1};

  using Title = std::shared_ptr<Protocol::ST_Chat_Title_PB>;
  using Entry = std::shared_ptr<Protocol::ST_Chat_Entry_PB>;

  static LC_ChatController* Instance() { return engine::PerGame<LC_ChatController>(); }

  // What shows of a text with a titled link: "See [-1#The castle@...]!" gives "See [The castle]!".
  static std::string SubStringShow(const std::string& kTextContent);

  void Init() { *this = {}; }
  void UpdateLogic(float /*fProcessTime*/) {}

  // How far the channels have got on the server.
  void ReceiveChatVersion(const Protocol::ST_Chat_ChannelInfoList_PB& kList);
  // A new topic, a page of older ones; a new reply, a page of older ones.
  void ReceiveChatTitle(int32_t iChannel, int32_t iSubChannel, const Title& kTitle);
  void ReceiveChatTitleList(const Protocol::ST_Chat_TitleList_PB& kList);
  void ReceiveChatReplay(int32_t iChannel, uint64_t ulTitleID, const Entry& kEntry);
  void ReceiveChatReplayList(const Protocol::ST_Chat_EntryList_PB& kList);
  // The player has praised a topic, or follows it no longer.
  void ReceivePriase(uint64_t ulTitleID, uint32_t uiPraiseCount);
  bool RemoveFollow(uint64_t ulTitleID);
  void ReceiveTranslate(const Protocol::ST_TranslateResult_PB& kResult);

  // Shows the source with this opacity, 0 to 255, in each of its colour tags.
  static void SetTextContentAlpha(engine::Text* kText, std::string_view kSourcesContent, int32_t iAlpha);

  // By channel and the channel within it.
  using Channel = std::pair<int32_t, int32_t>;
  std::map<Channel, std::vector<Title>> m_kTitleMap;
  std::map<uint64_t, std::vector<Entry>> m_kChatReplayMap;  // by topic
  // By topic and reply; 0 for the topic itself.
  std::map<std::pair<uint64_t, uint32_t>, std::string> m_kTranslations;

 private:
  std::map<Channel, std::shared_ptr<Protocol::ST_Chat_ChannelInfo_PB>> m_kVersionMap;
};
