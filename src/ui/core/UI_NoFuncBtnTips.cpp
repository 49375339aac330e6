#include "ui/core/UI_NoFuncBtnTips.h"

#include "engine/core/Class.h"
#include "engine/ui/widgets/Button.h"
#include "ui/core/UI_TipManager.h"

void UI_NoFuncBtnTips::OnStarted() {
  const engine::Ref<engine::Button> button = Get<engine::Button>();
  if (!button || !button->Enabled() || !button->Interactable()) return;
  button->Clicked.Add({this, [this] { UI_TipManager::Instance()->RegisterTipTask(languageID); }});
}

void Describe(engine::Class<UI_NoFuncBtnTips>& type) {
  type.Base<engine::Behaviour>().Field<&UI_NoFuncBtnTips::languageID>();
}
