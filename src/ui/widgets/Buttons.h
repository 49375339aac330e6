#pragma once

#include <string>

#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"

// How the button on the same object moves when it is pressed.
class ButtonFilter : public engine::Component {
 public:
  bool m_bPlayScaleAnimation = false;
  float m_bScaleOffset = 1.2f;

 private:
  friend void Describe(engine::Class<ButtonFilter>& type);
};

// A text that can be pressed, with a line under it, as large as the text.
class UnderLineBtn : public engine::Button {
 public:
  const std::string& BtnText() const { return btnText; }
  void SetBtnText(const std::string& text);
  void ResetSize();

  engine::Ref<engine::Image> TheUnderLine;
  engine::Ref<engine::Text> TheBtnText;

 private:
  friend void Describe(engine::Class<UnderLineBtn>& type);
  std::string btnText;
};

// Places an icon and a label beside each other, or the label above the icon, in the middle of their parent.
class UIButtonAdaption : public engine::UiPart {
 public:
  enum class DirectionType { DT_Vertical = 1, DT_Horizontal = 2 };

  void Refresh();

  engine::Ref<engine::RectTransform> m_kIconRect;
  engine::Ref<engine::Text> m_kText;
  DirectionType dirType = DirectionType::DT_Horizontal;
  float m_fMaxTextWidth = 0;  // 0: any
  float m_fSpace = 0;         // between them
  float m_fOffset = 0;        // of both
  bool m_bRefresh = false;    // to be placed anew in the next frame

 private:
  friend void Describe(engine::Class<UIButtonAdaption>& type);

  void OnStarted() override;
  void OnEnabled() override { Refresh(); }
  void OnStep() override;
  void OnDestroyed() override;

  engine::Ref<engine::Text> m_kIconTextComp;  // the icon may be a text, too
};
