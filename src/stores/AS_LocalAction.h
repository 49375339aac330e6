#pragma once

#include "stores/AS_Base.h"

// The timed jobs in the player's city.
class AS_LocalAction : public AS_Base {
 public:
  // Called in each frame; lets the jobs go on.
  void UpdateAsset() {}
};
