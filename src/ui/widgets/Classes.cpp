#include "ui/widgets/Classes.h"

#include "engine/core/Class.h"
#include "ui/widgets/Buttons.h"
#include "ui/widgets/ExProgressBar.h"
#include "ui/widgets/FW_Manager.h"
#include "ui/widgets/GesturesManager.h"
#include "ui/widgets/InlineManager.h"
#include "ui/widgets/InlineText.h"
#include "ui/widgets/InputFilter.h"
#include "ui/widgets/PlayFX.h"
#include "ui/widgets/PushSwitchBtn.h"
#include "ui/widgets/ScrollController.h"
#include "ui/widgets/SpriteAsset.h"
#include "ui/widgets/TiledImage.h"
#include "ui/widgets/UI_Component_UnitInfo.h"
#include "ui/widgets/UI_DragFollow.h"
#include "ui/widgets/UI_InlineTextRepeatPressTrigger.h"
#include "ui/widgets/UI_LeagueHelpAutoSize.h"
#include "ui/widgets/UI_MainCitySkinScaleScroll.h"
#include "ui/widgets/UI_PointerEventListener.h"
#include "ui/widgets/UI_PressEffect.h"
#include "ui/widgets/UI_RendenderTextureListener.h"
#include "ui/widgets/UI_ScrollerFitter.h"
#include "ui/widgets/UI_SelectionEntry.h"
#include "ui/widgets/UI_TeamConfigButton.h"
#include "ui/widgets/UI_ToggleGroupTool.h"
#include "ui/widgets/UI_UnitNum.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"
#include "ui/widgets/UI_Utility_SelectedState.h"
#include "ui/widgets/UI_ZireraIcon.h"
#include "ui/widgets/WorldTitles.h"

void RegisterWidgetsClasses() {
  engine::Register<FW_Manager>();
  engine::Register<GesturesManager>();
  engine::Register<SpriteInfor>();
  engine::Register<SpriteInforGroup>();
  engine::Register<SpriteAsset>();
  engine::Register<SpriteGraphic>();
  engine::Register<InlineManager>();
  engine::Register<InlineText::HrefInfo>();
  engine::Register<InlineText>();
  engine::Register<UI_InlineTextRepeatPressTrigger>();
  engine::Register<UI_PointerEventListener>();
  engine::Register<UI_RendenderTextureListener>();
  engine::Register<ScrollController>();
  engine::Register<UI_MainCitySkinScaleScroll>();
  engine::Register<UI_ScrollerFitter>();
  engine::Register<UI_SelectionEntry>();
  engine::Register<UI_ToggleGroupTool>();
  engine::Register<InputFilter>();
  engine::Register<ButtonFilter>();
  engine::Register<UnderLineBtn>();
  engine::Register<UIButtonAdaption>();
  engine::Register<UI_PressEffect>();
  engine::Register<TiledImage>();
  engine::Register<UI_DragFollow>();
  engine::Register<UI_DragListener>();
  engine::Register<UI_Utility_FollowTransform>();
  engine::Register<UI_Utility_SelectedState>();
  engine::Register<UT_3DUILayout>();
  engine::Register<UT_SpriteRendererAdapter>();
  engine::Register<UT_RendererRoller>();
  engine::Register<UT_SpriteRendererSlider>();
  engine::Register<UT_Billboard>();
  engine::Register<UT_SettingSortingOrder>();
  engine::Register<ExProgressBar>();
  engine::Register<PushSwitchBtn>();
  engine::Register<PlayFX>();
  engine::Register<PlayBtnFX>();
  engine::Register<UI_UnitNum>();
  engine::Register<UI_TeamConfigButton>();
  engine::Register<UI_Component_UnitInfo>();
  engine::Register<UI_Component_Info_UnitDetail>();
  engine::Register<UI_ZireraIcon>();
  engine::Register<UI_LeagueHelpAutoSize>();
}
