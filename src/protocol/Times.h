#pragma once

#include <cstdint>

// Times of the server's clock, and lengths, in whole seconds. Nothing here wraps around, whatever a message
// tells: a time left is never below 0, an end never before its start.
namespace Protocol {

constexpr uint64_t Later(uint64_t time, uint64_t seconds) {
  return seconds > UINT64_MAX - time ? UINT64_MAX : time + seconds;
}

constexpr uint64_t SecondsUntil(uint64_t time, uint64_t now) {
  return time > now ? time - now : 0;
}

}  // namespace Protocol
