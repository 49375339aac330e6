#pragma once

#include "engine/core/Math.h"
#include "engine/ui/widgets/Button.h"

// Both play a sound of the table of sounds when the control is used on whose object they lie.

// Any control. A slider has a sound for each way.
class PlayFX : public engine::Behaviour {
 public:
  void PlaySound();

 private:
  friend void Describe(engine::Class<PlayFX>& type);

  void OnStarted() override;
  void _onScroll(engine::Vector2) { PlaySound(); }
  void _onToggle(bool) { PlaySound(); }
  void _onInput(std::string) { PlaySound(); }
  void _onSlider(float fValue);

  int32_t m_AudioClipID = 0;
  int32_t m_AudioClipID_2 = 0;  // of a slider on its way down
  float m_fSliderVal = 0;
};

// A button, while this is enabled.
class PlayBtnFX : public engine::Behaviour {
 public:
  void PlaySound();

 private:
  friend void Describe(engine::Class<PlayBtnFX>& type);

  void OnEnabled() override;
  void OnDisabled() override;

  int32_t m_AudioClipID = 0;
  engine::Ref<engine::Button> m_kTargetButton;
};
