#include "ui/core/Classes.h"

#include "ui/core/LayoutHelpers.h"
#include "ui/core/UI_FitterByOther.h"
#include "ui/core/UI_GlobalParameters.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_NoFuncBtnTips.h"
#include "ui/core/UI_PageBase.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/core/UI_System_Tips_Animation.h"
#include "ui/core/UI_TipManager.h"

using engine::Register;

void RegisterUiCoreClasses() {
  Register<UI_Base>("UI_Base");
  Register<UI_PageBase>("UI_PageBase");
  Register<UI_LoadTask>("UI_LoadTask");
  Register<UI_Manager>("UI_Manager");
  Register<UI_SpriteManager>("UI_SpriteManager");
  Register<UI_GlobalParameters>("UI_GlobalParameters");
  Register<UI_TipManager>("UI_TipManager");
  Register<UI_System_CommonTips>("UI_System_CommonTips");
  Register<UI_System_Tips_Animation>("UI_System_Tips_Animation");
  Register<UI_Component_TipsAnimation>("UI_Component_TipsAnimation");
  Register<UI_NoFuncBtnTips>("UI_NoFuncBtnTips");
  Register<UI_FitterByOther>("UI_FitterByOther");
  RegisterLayoutHelperClasses();
}
