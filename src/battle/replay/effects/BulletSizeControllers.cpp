/*
 * Fits the width of trails and beams to their bullets. The armour controller scales a trail once
 * for each call, while the laser controller takes a base width from the settings and sets the
 * beam's width in every step.
 */
#include "battle/replay/effects/BulletSizeControllers.h"

#include "battle/replay/settings/SettingManager.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"

void ArmorSizeInitController::UpdateScaleFixValue(float fix) {
  const auto trail = Owner()->GetBelow<engine::TrailRenderer>();
  if (!trail) return;
  // The factor works on the present width, so calls multiply: a factor of 2 given twice makes the
  // trail four times as wide.
  trail->SetStartWidth(trail->StartWidth() * fix);
  trail->SetEndWidth(trail->EndWidth() * fix);
}

void Describe(engine::Class<ArmorSizeInitController>& type) {
  type.Base<engine::Component>();
}

void LaserSizeOverTimeController::OnCreated() {
  lineRenderer = Owner()->GetBelow<engine::LineRenderer>();
  ResetWidth();
}

void LaserSizeOverTimeController::UpdateTotalTime(float seconds) {
  totalTime = seconds;
  currentTime = 0;
  ResetWidth();
}

void LaserSizeOverTimeController::ResetWidth() {
  baseWidth = SettingManager::BulletSettingData().laserBaseWidth;
  _setWidth(baseWidth);
}

void LaserSizeOverTimeController::OnStep() {
  constexpr float afterglow = 0.25f;  // the curve goes on so long after the hit
  currentTime += engine::Clock::Delta();
  // With a flight of 0.75 seconds the whole curve takes 1 second, so half of it is done after 0.5.
  // The added time also keeps the divisor above zero while totalTime is 0.
  const float fraction = engine::Clamp01(currentTime / (totalTime + afterglow));
  _setWidth(SettingManager::BulletSettingData().laserSizeOverTime.At(fraction) * baseWidth);
}

void LaserSizeOverTimeController::_setWidth(float width) {
  if (!lineRenderer) return;
  lineRenderer->SetStartWidth(width);
  lineRenderer->SetEndWidth(width);
}

void Describe(engine::Class<LaserSizeOverTimeController>& type) {
  type.Base<engine::Behaviour>();
}
