#pragma once

#include "engine/effects/Ribbons.h"
#include "engine/scene/Behaviour.h"

// On a shell of the armour: its trail is as much wider as the shell is larger.
class ArmorSizeInitController : public engine::Component {
 public:
  void UpdateScaleFixValue(float fix);
};
void Describe(engine::Class<ArmorSizeInitController>& type);

// On a tank's beam: its width follows the curve of the bullet settings.
class LaserSizeOverTimeController : public engine::Behaviour {
 public:
  // Begins anew, for a flight of so many seconds.
  void UpdateTotalTime(float seconds);
  void ResetWidth();

 private:
  void OnCreated() override;
  void OnStep() override;
  void _setWidth(float width);

  float totalTime = 0, currentTime = 0;
  float baseWidth = 10;
  engine::Ref<engine::LineRenderer> lineRenderer;
};
void Describe(engine::Class<LaserSizeOverTimeController>& type);
