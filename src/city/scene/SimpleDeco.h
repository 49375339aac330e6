#pragma once

#include "engine/scene/Component.h"

// Marks the template of a decoration with the tiles that it covers.
class SimpleDeco : public engine::Component {
 public:
  int32_t Width = 1, Height = 1;
  bool IsObstacle = false;
};
void Describe(engine::Class<SimpleDeco>& type);
