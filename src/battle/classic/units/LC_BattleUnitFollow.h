#pragma once

#include "engine/scene/Behaviour.h"

namespace engine {
class Camera;
class RectTransform;
}  // namespace engine

// Keeps a widget over its object, and hides the widget while the object is off the screen.
class LC_BattleUnitFollow : public engine::Behaviour {
 public:
  engine::Vector2 offset;  // in pixels
  engine::Ref<engine::Camera> CurrentCamera;
  engine::Ref<engine::RectTransform> rectTransform;

 private:
  void OnStep() override;
};
void Describe(engine::Class<LC_BattleUnitFollow>& type);
