#pragma once

#include "engine/scene/Transform.h"

// The points of a unit's model that effects start from and aim at.
class LC_Unit_EffectNode : public engine::Component {
 public:
  engine::Ref<engine::Transform> headNode, chestNode, footNode, leftFireNode, rightFireNode;
};
void Describe(engine::Class<LC_Unit_EffectNode>& type);
