#pragma once

#include <memory>
#include <optional>

#include "engine/core/Math.h"
#include "net/PendingRequest.h"

// The last request about where something stands in the city. Until its answer comes or is given up, the thing
// belongs on the tile that was asked for, since other news may still tell of the former one.
class PlaceRequest {
 public:
  // The result stands for the request. Its callback keeps it, and with that gone the request has failed.
  std::shared_ptr<void> Begin(engine::Vector2 tile) {
    tile_ = tile;
    const std::shared_ptr<void> request = pending_.Watch(PendingRequest::untilNews);
    last_ = request;
    return request;
  }
  // None while nothing is asked.
  std::optional<engine::Vector2> Tile() const { return pending_ ? std::optional(tile_) : std::nullopt; }

  // Its answer has come. False unless it is the last one: then that answer doesn't matter any more.
  bool TakeAnswer(const std::shared_ptr<void>& request) {
    if (request != last_.lock()) return false;
    pending_.End();
    return true;
  }
  bool HasFailed() const { return pending_.HasFailed(); }
  // No longer waits. A late answer still counts.
  void GiveUp() { pending_.End(); }
  // No answer matters any more.
  void Forget() {
    last_.reset();
    pending_.End();
  }

 private:
  engine::Vector2 tile_;
  std::weak_ptr<void> last_;
  PendingRequest pending_;
};
