#pragma once

#include <string>

#include "engine/scene/Behaviour.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Slider.h"

// The part of the loading screen that shows how far the launcher is.
class UI_GameStartProgress : public engine::Behaviour {
 public:
  void Init();
  void Show();
  void Hide();

  // From 0 to 1.
  void SetMainProgress(float fProgress);
  void SetProgress(float fMainProgress, float fCurrentStepProgress);
  void SetCurStepProgress(float fProgress);
  float GetMainProgress() const { return m_fMainProgress; }
  float GetCurStepProgress() const;
  void SetText(const std::string& kText);
  void SetClientVersion(const std::string& kVersion);

 private:
  friend void Describe(engine::Class<UI_GameStartProgress>& type);

  engine::Ref<engine::Text> m_kMainProgressText;
  engine::Ref<engine::Slider> m_kCurrentStepSlider;
  engine::Ref<engine::Text> m_kTipsText;
  engine::Ref<engine::Text> m_kClientVersion;
  float m_fMainProgress = 0;
};
