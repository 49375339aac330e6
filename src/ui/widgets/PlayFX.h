#pragma once

#include "engine/core/Math.h"
#include "engine/ui/widgets/Button.h"

// Plays a sound of the table SoundConfig when the control on its object is used. A slider has one for each
// direction.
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

// Plays a sound when the button on its object is clicked, while this component is enabled.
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
