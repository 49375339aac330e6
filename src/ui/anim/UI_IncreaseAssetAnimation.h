#pragma once

#include "engine/ui/text/Text.h"

// A counter that counts up to a new amount.
class UI_IncreaseAssetAnimation : public engine::Behaviour {
 public:
  // Begins after so many frames. A short number is one like "1.2M".
  void SetData(uint64_t lTargetCount, uint64_t lBaseCount, float lDelay, bool shortNum);
  void IconBlink();
  // Makes a thing smaller, and plays the tweens "blink" that bring it back.
  static void Blink(engine::SceneObject& kObject);

  bool isLock = false;              // it stands still, for the icons that feed it are on their way
  float m_fAnimationDuration = 60;  // in frames

 private:
  friend void Describe(engine::Class<UI_IncreaseAssetAnimation>& type);

  void OnStep() override;
  void _show();

  engine::Ref<engine::Text> m_kTargetText;
  engine::Ref<engine::RectTransform> m_kTargetIcon;
  uint64_t m_llTargetAssetCount = 0;
  uint64_t m_llCurAssetCount = 0;
  double m_bStep = 0;
  float m_fAnimationDelay = 100;
  bool m_bAnimating = false;
  bool m_bShortNum = false;
};
