#include "ui/screens/Classes.h"

#include "engine/core/Class.h"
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
#include "ui/screens/UI_System_QucikUseItemConfirmUI.h"
#include "ui/screens/UI_TeamConfigButton.h"
#include "ui/screens/UI_UnitNum.h"
#include "ui/screens/UI_WorldMapController.h"
#include "ui/screens/UI_ZireraIcon.h"

void RegisterUiScreensClasses() {
  engine::Register<ExProgressBar>();
  engine::Register<PushSwitchBtn>();
  engine::Register<PlayFX>();
  engine::Register<PlayBtnFX>();
  engine::Register<UISystem_DebugConsole>();
  engine::Register<UI_System_MiniDebugConsole>();
  engine::Register<UI_System_QucikUseItem>();
  engine::Register<UI_System_QucikUseItemConfirmUI>();
  engine::Register<UI_UnitNum>();
  engine::Register<UI_TeamConfigButton>();
  engine::Register<UI_Component_UnitInfo>();
  engine::Register<UI_Component_Info_UnitDetail>();
  engine::Register<UI_WorldMapController>();
  engine::Register<UI_System_BattlePlayBack>();
  engine::Register<UI_ZireraIcon>();
  engine::Register<UI_LeagueHelpAutoSize>();
  engine::Register<UI_System_CustomHead>();
  engine::Register<UI_Component_HeadItem>();
}
