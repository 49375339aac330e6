#pragma once

#include <string>

#include "engine/scene/Scene.h"
#include "engine/ui/text/Text.h"

// Tells the player that the login has failed. From there the only way is out.
class UI_LoginFaileNotice : public engine::Behaviour {
 public:
  // An empty text leaves the old one.
  void Show(const std::string& notice);
  void SetNoticeText(const std::string& notice);
  void Hide();
  void OnButtonQuit();  // bound in the layout

 private:
  friend void Describe(engine::Class<UI_LoginFaileNotice>& type);

  engine::Ref<engine::Text> m_kNotice;
};
