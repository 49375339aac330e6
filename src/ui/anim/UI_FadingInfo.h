#pragma once

#include <optional>
#include <string>

#include "engine/animation/TweenAnimation.h"
#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"

// A notice of one line and a picture. The tweens on its object let it fade.
class UI_FadingInfo : public engine::Behaviour {
 public:
  // Without a text or a picture that part doesn't show.
  void SetData(std::optional<std::string> txt, std::optional<std::string> iconName, bool doRestart,
               engine::Callback<void()> onDone);
  void DoRestrart();

  engine::Callback<void()> OnDone;  // the first tween has ended

 private:
  friend void Describe(engine::Class<UI_FadingInfo>& type);

  void OnStep() override;

  engine::Ref<engine::TextureImage> Pic;
  engine::Ref<engine::Text> Txt;
  engine::Ref<engine::TweenAnimation> m_kFade;
};
