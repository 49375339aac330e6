#include "ui/anim/UI_FadingInfo.h"

#include "engine/core/Class.h"
#include "ui/helpers/UI_Helper.h"

void UI_FadingInfo::SetData(std::optional<std::string> txt, std::optional<std::string> iconName,
                            bool doRestart, engine::Callback<void()> onDone) {
  if (txt) Txt->SetContent(*txt);
  Txt->Owner()->SetActive(txt.has_value());
  if (iconName) Pic->SetTexture(UI_Helper::AllocTexture(*iconName));
  Pic->Owner()->SetActive(iconName.has_value());
  if (doRestart) DoRestrart();
  OnDone = std::move(onDone);
}

void UI_FadingInfo::DoRestrart() {
  const auto tweens = Owner()->GetAll<engine::TweenAnimation>();
  for (const auto& tween : tweens) tween->Restart();
  m_kFade = tweens.empty() ? nullptr : tweens[0];
}

// It also ends when somebody ends all tweens.
void UI_FadingInfo::OnStep() {
  if (!m_kFade || m_kFade->IsPlaying()) return;
  m_kFade = nullptr;
  const engine::Callback<void()> done = OnDone;  // it may show the next notice
  done();
}

void Describe(engine::Class<UI_FadingInfo>& type) {
  using T = UI_FadingInfo;
  type.Base<engine::Behaviour>().Field<&T::Pic>().Field<&T::Txt>().Method<&T::SetData>();
}
