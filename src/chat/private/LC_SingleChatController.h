#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <utility>

#include "engine/core/Singletons.h"

namespace Protocol {
struct ST_TranslateResult_PB;
}

// Chats between two players: translations of their messages, and of mails to groups.
class LC_SingleChatController {
 public:
  static LC_SingleChatController* Instance() { return engine::PerGame<LC_SingleChatController>(); }

  void OnReceiveTranslateCallback(const Protocol::ST_TranslateResult_PB& kResult);
  void OnReceiveMultiMailTranslateCallback(const Protocol::ST_TranslateResult_PB& kResult);

  // By sender and message.
  using Translations = std::map<std::pair<uint64_t, uint64_t>, std::string>;
  Translations m_kTranslateDataMap;
  Translations m_kTranslateMultiMailMap;
};
