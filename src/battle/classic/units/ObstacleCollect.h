#pragma once

#include "engine/scene/Component.h"

// Marks the box colliders on and below its object as obstacles for the units of a battle.
class ObstacleCollect : public engine::Component {
 public:
  // Adds their footprints to the simulation. The battle's manager asks for it, once it has cleared that.
  void Collect() const;
};
void Describe(engine::Class<ObstacleCollect>& type);
