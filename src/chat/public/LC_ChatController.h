#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string_view>
#include <utility>

#include "engine/core/Math.h"

namespace engine {
class Text;
}
namespace Protocol {
struct ST_Chat_ChannelInfo_PB;
struct ST_Chat_ChannelInfoList_PB;
}  // namespace Protocol

// The public chat.
class LC_ChatController {
 public:
  // Of links to reports and to places.
  static constexpr engine::Color m_kBattleReportColor{0, 96 / 255.0f, 1, 1};
  static constexpr engine::Color m_kLocationReportColor{165 / 255.0f, 103 / 255.0f, 13 / 255.0f, 1};

  static LC_ChatController* Instance() {
    static LC_ChatController instance;
    return &instance;
  }

  void Init() {}
  void UpdateLogic(float /*fProcessTime*/) {}

  // How far the channels have got on the server.
  void ReceiveChatVersion(const Protocol::ST_Chat_ChannelInfoList_PB& kList);

  // Shows the source with this opacity, 0 to 255, in each of its colour tags.
  static void SetTextContentAlpha(engine::Text* kText, std::string_view kSourcesContent, int32_t iAlpha);

 private:
  // By channel and the channel within it.
  std::map<std::pair<int32_t, int32_t>, std::shared_ptr<Protocol::ST_Chat_ChannelInfo_PB>> m_kVersionMap;
};
