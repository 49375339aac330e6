#pragma once

#include <deque>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Object.h"

namespace engine {

class SceneObject;

// A part of the screen that takes taps, and what these mean there.
struct TapArea {
  Rect pixels;
  Ref<SceneObject> object;  // hears them; none where they end
  size_t meaning = 0;       // see TapMeaning
  size_t place = 0;         // within a list, whose rows may be made anew
  bool isInWorld = false;   // floats over it, or is the world itself

  bool MeansSame(const TapArea& other) const;
};

// All of them at one moment.
class TapMap {
 public:
  TapMap();

  const TapArea& At(Vector2 point) const;
  bool Has(const TapArea& area) const;

 private:
  std::vector<TapArea> areas_;  // topmost first; the last is the world, which lies below everything
};

// A tap means what the player saw when he pressed. So a press counts only for what has been under the finger
// for a moment, with the same meaning: the second click of a double click presses nothing that the first one
// has opened, uncovered, moved or changed, and news push nothing below the finger.
class TapMemory {
 public:
  explicit TapMemory(float secondsToSee) : secondsToSee_(secondsToSee) {}

  // Once a frame, before the input: what the last one has shown.
  void Remember();
  bool Knows(Vector2 point) const;

 private:
  struct Sight {
    TapMap map;
    float age = 0;  // in seconds
  };
  float secondsToSee_;
  std::deque<Sight> sights_;  // the newest first
};

}  // namespace engine
