#pragma once

#include <cstdint>
#include <string>

#include "protocol/Player.h"

class Rules;
class World;

// The board of topics and the two streams.
void AddPublicChatRules(Rules& rules);
// Conversations and mails to groups.
void AddPrivateChatRules(Rules& rules);
// Who the senders are, and translations.
void AddSenderRules(Rules& rules);

// A player, or else a neighbour.
struct Sender {
  Sender(World& world, uint64_t uid);

  std::string Head() const { return std::to_string(info.commanderID); }  // the id of his portrait

  Protocol::ST_CharSimpleInfo info;
};

// What a neighbour says at the next poll when a player has had the last word.
constexpr int64_t neighboursAnswer = 20030001;
// The client leaves out the first while other answers come.
constexpr const char* neighboursPolls[] = {"getdirtydata", "servertime"};
