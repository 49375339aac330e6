#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/ui/Images.h"

// Opens one of the formations that the player can save. It is grey while there is none.
class UI_TeamConfigButton : public engine::Behaviour {
 public:
  void SetTeamConfigButton();

  // ---- Bound in the layout
  void OnBtn_Click();
  void OnBtn_ChangeTeamConfigSetting() {}

 private:
  friend void Describe(engine::Class<UI_TeamConfigButton>& type);

  int32_t m_kTeamConfigID = 0;
  engine::Ref<engine::Image> m_kTeamConfigButtonBg;
};
