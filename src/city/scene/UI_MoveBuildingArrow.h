#pragma once

#include "engine/scene/Behaviour.h"

class UI_Utility_FollowTransform;

// Four arrows of the user interface around an object that is being moved.
class UI_MoveBuildingArrow : public engine::Behaviour {
 public:
  // They stand at the middles of the sides of a rectangle with twice this size, whose corner is the target.
  void SetTarget(engine::Transform* target, float width, float height);

  engine::Ref<UI_Utility_FollowTransform> LeftUpArrow, RightUpArrow, LeftDownArrow, RightDownArrow;
};
void Describe(engine::Class<UI_MoveBuildingArrow>& type);
