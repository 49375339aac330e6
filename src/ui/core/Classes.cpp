#include "ui/core/Classes.h"

#include "engine/core/Class.h"
#include "ui/core/LayoutHelpers.h"
#include "ui/core/UI_Base.h"
#include "ui/core/UI_Component_TipsAnimation.h"
#include "ui/core/UI_FitterByOther.h"
#include "ui/core/UI_GlobalParameters.h"
#include "ui/core/UI_LoadTask.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_NoFuncBtnTips.h"
#include "ui/core/UI_PageBase.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/core/UI_System_CommonTips.h"
#include "ui/core/UI_System_Tips_Animation.h"
#include "ui/core/UI_TipManager.h"

void RegisterUiCoreClasses() {
  engine::Register<UI_Base>();
  engine::Register<UI_PageBase>();
  engine::Register<UI_LoadTask>();
  engine::Register<UI_Manager>();
  engine::Register<UI_SpriteManager>();
  engine::Register<UI_GlobalParameters>();
  engine::Register<UI_TipManager>();
  engine::Register<UI_System_CommonTips>();
  engine::Register<UI_System_Tips_Animation>();
  engine::Register<UI_Component_TipsAnimation>();
  engine::Register<UI_NoFuncBtnTips>();
  engine::Register<UI_FitterByOther>();
  engine::Register<UI_ElementAlignment>();
  engine::Register<UI_AdjustParentSizeByChild>();
  engine::Register<UI_Invalid>();
}
