#pragma once

#include <vector>

#include "engine/ui/text/Text.h"
#include "ui/core/UI_Base.h"

// Asks for the player's consent before the first sign-in on a device.
class UISystem_UserAgreenment : public UI_Base {
 public:
  void OnShow(const engine::Value::List& args) override;
  void Init();
  // Gives each paragraph the height of its text.
  void ReSize(engine::Transform* content);

  // ---- Bound in the layout
  void CloseClick();
  void RefuseClick();
  void AcceptClick();

 private:
  friend void Describe(engine::Class<UISystem_UserAgreenment>& type);

  engine::Ref<engine::Text> m_kTitle;
  std::vector<engine::Ref<engine::Transform>> m_kScrollNode;  // the texts that there are; one is shown
  std::vector<engine::Ref<engine::Transform>> m_kContent;     // what lies within each
  engine::Ref<engine::Text> m_kRefuseText, m_kAcceptText;
  int32_t m_iLanguageType = 0;
  int32_t m_iContentType = 0;
};
