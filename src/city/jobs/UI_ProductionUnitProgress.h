#pragma once

#include "engine/scene/Behaviour.h"

namespace engine {
class Slider;
class Text;
}  // namespace engine

// A plain bar with the time that a job has left.
class UI_ProductionUnitProgress : public engine::Behaviour {
 public:
  void SetData(float total, float left);

  engine::Ref<engine::Slider> m_kUISlider_Progress;
  engine::Ref<engine::Text> m_kTime;
};
void Describe(engine::Class<UI_ProductionUnitProgress>& type);
