#pragma once

#include <optional>

#include "engine/core/Math.h"
#include "net/PendingRequest.h"

// The last request about where something stands in the city. Until its answer comes or is given up, the thing
// belongs on the tile that was asked for, since other news may still tell of the former one.
class PlaceRequest {
 public:
  // The result numbers the request.
  int32_t Begin(engine::Vector2 tile) {
    tile_ = tile;
    pending_.Begin();
    return ++number_;
  }
  // None while nothing is asked.
  std::optional<engine::Vector2> Tile() const { return pending_ ? std::optional(tile_) : std::nullopt; }

  // Its answer has come. False unless it is the last one: then that answer doesn't matter any more.
  bool TakeAnswer(int32_t number) {
    if (number != number_) return false;
    pending_.End();
    return true;
  }
  bool HasFailed() const { return pending_.HasFailed(); }
  // No longer waits. A late answer still counts.
  void GiveUp() { pending_.End(); }
  // No answer matters any more.
  void Forget() {
    ++number_;
    pending_.End();
  }

 private:
  engine::Vector2 tile_;
  int32_t number_ = 0;
  PendingRequest pending_;
};
