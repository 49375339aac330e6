#include "ui/screens/Classes.h"

#include "engine/core/Class.h"
#include "ui/screens/UISystem_DebugConsole.h"
#include "ui/screens/UI_Component_HeadItem.h"
#include "ui/screens/UI_System_BattlePlayBack.h"
#include "ui/screens/UI_System_CustomHead.h"
#include "ui/screens/UI_System_MiniDebugConsole.h"
#include "ui/screens/UI_System_QucikUseItem.h"
#include "ui/screens/UI_System_QucikUseItemConfirmUI.h"
#include "ui/screens/UI_WorldMapController.h"

void RegisterUiScreensClasses() {
  engine::Register<UISystem_DebugConsole>();
  engine::Register<UI_System_MiniDebugConsole>();
  engine::Register<UI_System_QucikUseItem>();
  engine::Register<UI_System_QucikUseItemConfirmUI>();
  engine::Register<UI_WorldMapController>();
  engine::Register<UI_System_BattlePlayBack>();
  engine::Register<UI_System_CustomHead>();
  engine::Register<UI_Component_HeadItem>();
}
