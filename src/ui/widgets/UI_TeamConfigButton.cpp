#include "ui/widgets/UI_TeamConfigButton.h"

#include "engine/core/Class.h"
#include "stores/army/AS_TeamConfig.h"
#include "ui/core/UI_GlobalParameters.h"
#include "ui/core/UI_Manager.h"

void UI_TeamConfigButton::SetTeamConfigButton() {
  constexpr engine::Color grey{0.5f, 0.5f, 0.5f, 1};
  if (const engine::Ref<AS_TeamConfig> teams = Store<AS_TeamConfig>())
    m_kTeamConfigButtonBg->SetColor(teams->ExistData(m_kTeamConfigID) ? engine::Color::White() : grey);
}

void UI_TeamConfigButton::OnBtn_Click() {
  UI_GlobalParameters::SetGlobalParameter("UnitConfigTeamID", m_kTeamConfigID);
  UI_GlobalParameters::SetGlobalParameter("TopBarDes", "Unit Config");
  UI_Manager::Instance()->LoadUISystem("UI_SYSTEM_UNIT_CONFIG_INFO");
}

void Describe(engine::Class<UI_TeamConfigButton>& type) {
  using T = UI_TeamConfigButton;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kTeamConfigID>()
      .Field<&T::m_kTeamConfigButtonBg>()
      .Method<&T::SetTeamConfigButton>()
      .Method<&T::OnBtn_Click>()
      .Method<&T::OnBtn_ChangeTeamConfigSetting>();
}
