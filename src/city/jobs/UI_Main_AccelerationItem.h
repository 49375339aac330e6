#pragma once

#include <string>

#include "engine/scene/Behaviour.h"

namespace engine {
class Slider;
class Text;
}  // namespace engine

// A row of a list of what is under way: a job in the city, which can be sped up, or a march, which can be
// followed. Times are seconds.
class UI_Main_AccelerationItem : public engine::Behaviour {
 public:
  void SetData(uint64_t ActionID, std::string des, float actionTotalTime, float actionLeftTime);
  void UpdateData(float actionLeftTime);

  // Bound in the layout.
  void Btn_Acceleration();
  void Btn_Bg();

  engine::Ref<engine::Text> m_kDes, m_kTimeText;
  engine::Ref<engine::Slider> m_kProcessbar;
  engine::Ref<engine::SceneObject> m_kAccelerationButton;
  engine::Ref<engine::Text> m_kAccelerationButtonText;
  float m_fFreeTime = 10;  // with no more than this left, ending it is free

 private:
  void _refresh();

  std::string m_kDesData;
  float m_fActionTotlaTime = 0, m_fActionLeftTime = 0;
  uint64_t m_ullActionID = 0;
  bool m_bFree = false;
  bool m_bGlobalAction = true;  // it is a march
};
void Describe(engine::Class<UI_Main_AccelerationItem>& type);
