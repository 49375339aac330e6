#pragma once

#include "engine/effects/Ribbons.h"

// Lets a message or an event of a clip clear a trail.
class TrailReset : public engine::Component {
 public:
  void ResetTrail();

  engine::Ref<engine::TrailRenderer> trail;
};
void Describe(engine::Class<TrailReset>& type);
