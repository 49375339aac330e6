#include "ui/widgets/PlayFX.h"

#include "engine/core/Class.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/ScrollView.h"
#include "engine/ui/widgets/Slider.h"
#include "engine/ui/widgets/Toggle.h"
#include "render/audio/AD_AudioManager.h"
#include "ui/core/UI_Manager.h"

using engine::Bind;

void PlayFX::OnStarted() {
  if (!UI_Manager::Instance()) return;
  if (const auto button = Get<engine::Button>()) button->Clicked.Add(Bind<&PlayFX::PlaySound>(this));
  if (const auto view = Get<engine::ScrollView>()) view->Changed.Add(Bind<&PlayFX::_onScroll>(this));
  if (const auto toggle = Get<engine::Toggle>()) toggle->Changed.Add(Bind<&PlayFX::_onToggle>(this));
  if (const auto input = Get<engine::InputField>()) input->Changed.Add(Bind<&PlayFX::_onInput>(this));
  if (const auto slider = Get<engine::Slider>()) {
    m_fSliderVal = slider->Value();
    slider->Changed.Add(Bind<&PlayFX::_onSlider>(this));
  }
}

void PlayFX::PlaySound() {
  AD_AudioManager::Instance()->PlaySFX(m_AudioClipID);
}

void PlayFX::_onSlider(float fValue) {
  AD_AudioManager::Instance()->PlaySFX(fValue > m_fSliderVal ? m_AudioClipID : m_AudioClipID_2);
  m_fSliderVal = fValue;
}

void PlayBtnFX::PlaySound() {
  AD_AudioManager::Instance()->PlaySFX(m_AudioClipID);
}

void PlayBtnFX::OnEnabled() {
  m_kTargetButton = Get<engine::Button>();
  if (m_kTargetButton) m_kTargetButton->Clicked.AddFirst(Bind<&PlayBtnFX::PlaySound>(this));
}

void PlayBtnFX::OnDisabled() {
  if (m_kTargetButton) m_kTargetButton->Clicked.Remove(Bind<&PlayBtnFX::PlaySound>(this));
}

void Describe(engine::Class<PlayFX>& type) {
  using T = PlayFX;
  type.Base<engine::Behaviour>()
      .Field<&T::m_AudioClipID>()
      .Field<&T::m_AudioClipID_2>()
      .Method<&T::PlaySound>();
}

void Describe(engine::Class<PlayBtnFX>& type) {
  using T = PlayBtnFX;
  type.Base<engine::Behaviour>().Field<&T::m_AudioClipID>().Method<&T::PlaySound>();
}
