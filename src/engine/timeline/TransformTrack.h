#pragma once

#include <optional>

#include "engine/timeline/Sequence.h"

namespace engine {

// Remembers how its actor stood when the sequence first played, and puts it back there whenever it starts or
// is stopped.
class TransformTrack : public SequenceTrack {
 public:
  void ClearSnapshot() { snapshot_.reset(); }

 private:
  struct Snapshot {
    Vector3 position;
    Quaternion rotation;
    Vector3 scale;
  };

  void OnPlayed() override;
  void OnStopped() override;

  std::optional<Snapshot> snapshot_;
};
void Describe(Class<TransformTrack>& type);

}  // namespace engine
