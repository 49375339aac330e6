#pragma once

#include <string>
#include <vector>

#include "app/time/UT_Timer.h"
#include "engine/ui/Images.h"

// An icon that walks along points of the world, and shows itself only then.
class UI_GetAssetIcon : public engine::Behaviour {
 public:
  void Reuse();
  void SetIcon(const std::string& kIconName);
  // Begins after so many frames.
  void SetAnimationData(const std::vector<engine::Vector3>& kData, float fDelayDuration);

  // On a slight arc from one point to another. The range is how far it bends.
  void Fly(const std::string& kIconName, const engine::Vector3& kStart, const engine::Vector3& kEnd,
           float fRange, int32_t iSegmentNum, float fDelayDuration);

  bool m_bFinish = false;  // it has passed its last point

 private:
  friend void Describe(engine::Class<UI_GetAssetIcon>& type);

  void OnStep() override;
  void _show(bool bShow);

  engine::Ref<engine::TextureImage> m_kIcon;
  std::vector<engine::Vector3> m_kAnimationData;
  size_t m_iCurAnimationIndex = 0;
  bool m_bStartAnimation = false;
  float m_fDelayDuration = 0;
  UT_Timer m_kTimer;
};
