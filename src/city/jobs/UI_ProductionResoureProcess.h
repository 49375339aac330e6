#pragma once

#include "engine/scene/Behaviour.h"

namespace engine {
class Image;
}
class LC_Building_Base;
class UI_Utility_FollowTransform;

// The bubble over a building whose resource can be collected. Times are the job's, in seconds.
class UI_ProductionResoureProcess : public engine::Behaviour {
 public:
  void InitData(uint32_t actionId, float total, float left, int32_t capacity, int32_t cashType);
  void FollowBuilding(LC_Building_Base* building);
  void UpdateAction(float total, float left, bool show);
  // Its depth; a bubble that isn't enabled lies behind the camera.
  void RefreshLocalPosition(float z);
  void SetEnable(bool enable) { RefreshLocalPosition(enable ? 0 : -15000); }

  void ClickHandler();  // bound in the layout
  // Icons fly to the main screen's counter, and the job hears of their arrival. False when they can't.
  bool PlayAnimation();

  engine::Ref<engine::Image> m_kCashIconBG, m_kCashIcon;
  engine::Ref<UI_Utility_FollowTransform> m_kFollowTransform;
  uint64_t m_ullCurCount = 0;  // what was produced when the bubble appeared
  float m_fProgressValue = 0;  // the fraction that is produced now

 private:
  int32_t m_iCashType = 0;
  uint32_t m_uiActionID = 0;
};
void Describe(engine::Class<UI_ProductionResoureProcess>& type);
