#include "ui/screens/Classes.h"

#include "ui/screens/ExProgressBar.h"
#include "ui/screens/PlayFX.h"
#include "ui/screens/PushSwitchBtn.h"
#include "ui/screens/UISystem_DebugConsole.h"
#include "ui/screens/UI_Component_HeadItem.h"
#include "ui/screens/UI_Component_UnitInfo.h"
#include "ui/screens/UI_LeagueHelpAutoSize.h"
#include "ui/screens/UI_System_BattlePlayBack.h"
#include "ui/screens/UI_System_CustomHead.h"
#include "ui/screens/UI_System_MiniDebugConsole.h"
#include "ui/screens/UI_System_QucikUseItem.h"
#include "ui/screens/UI_TeamConfigButton.h"
#include "ui/screens/UI_UnitNum.h"
#include "ui/screens/UI_WorldMapController.h"
#include "ui/screens/UI_ZireraIcon.h"

using engine::Register;

void Describe(engine::Class<UI_UnitNum>& type) {
  using T = UI_UnitNum;
  type.Base<engine::Behaviour>().Field<&T::m_kFollow>("m_kFollow").Field<&T::m_kNum>("m_kNum");
}

void Describe(engine::Class<UI_System_BattlePlayBack>& type) {
  type.Base<UI_Base>();
}

void RegisterUiScreensClasses() {
  Register<ExProgressBar>("ExProgressBar");
  Register<PushSwitchBtn>("PushSwitchBtn");
  Register<PlayFX>("PlayFX");
  Register<PlayBtnFX>("PlayBtnFX");
  Register<UISystem_DebugConsole>("UISystem_DebugConsole");
  Register<UI_System_MiniDebugConsole>("UI_System_MiniDebugConsole");
  Register<UI_System_QucikUseItem>("UI_System_QucikUseItem");
  Register<UI_System_QucikUseItemConfirmUI>("UI_System_QucikUseItemConfirmUI");
  Register<UI_UnitNum>("UI_UnitNum");
  Register<UI_TeamConfigButton>("UI_TeamConfigButton");
  Register<UI_Component_UnitInfo>("UI_Component_UnitInfo");
  Register<UI_Component_Info_UnitDetail>("UI_Component_Info_UnitDetail");
  Register<UI_WorldMapController>("UI_WorldMapController");
  Register<UI_System_BattlePlayBack>("UI_System_BattlePlayBack");
  Register<UI_ZireraIcon>("UI_ZireraIcon");
  Register<UI_LeagueHelpAutoSize>("UI_LeagueHelpAutoSize");
  Register<UI_System_CustomHead>("UI_System_CustomHead");
  Register<UI_Component_HeadItem>("UI_Component_HeadItem");
}
