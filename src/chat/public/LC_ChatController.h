#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <utility>

namespace Protocol {
struct ST_Chat_ChannelInfo_PB;
struct ST_Chat_ChannelInfoList_PB;
}  // namespace Protocol

// The public chat.
class LC_ChatController {
 public:
  static LC_ChatController* Instance() {
    static LC_ChatController instance;
    return &instance;
  }

  void Init() {}
  void UpdateLogic(float /*fProcessTime*/) {}

  // How far the channels have got on the server.
  void ReceiveChatVersion(const Protocol::ST_Chat_ChannelInfoList_PB& kList);

 private:
  // By channel and the channel within it.
  std::map<std::pair<int32_t, int32_t>, std::shared_ptr<Protocol::ST_Chat_ChannelInfo_PB>> m_kVersionMap;
};
