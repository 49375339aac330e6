#include "ui/widgets/Classes.h"

#include "engine/core/Class.h"
#include "ui/anim/Movers.h"
#include "ui/widgets/Buttons.h"
#include "ui/widgets/FW_Manager.h"
#include "ui/widgets/GesturesManager.h"
#include "ui/widgets/InputFilter.h"
#include "ui/widgets/ScrollController.h"
#include "ui/widgets/TiledImage.h"
#include "ui/widgets/UI_DragFollow.h"
#include "ui/widgets/UI_InlineTextRepeatPressTrigger.h"
#include "ui/widgets/UI_PointerEventListener.h"
#include "ui/widgets/UI_RendenderTextureListener.h"
#include "ui/widgets/UI_ScrollerFitter.h"
#include "ui/widgets/UI_SelectionEntry.h"
#include "ui/widgets/UI_ToggleGroupTool.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"
#include "ui/widgets/UI_Utility_SelectedState.h"
#include "ui/widgets/WorldTitles.h"

using engine::Register;

void RegisterWidgetsClasses() {
  engine::RegisterEnum<UIButtonAdaption::DirectionType>("UIButtonAdaption.DirectionType",
                                                        {{"DT_Vertical", 1}, {"DT_Horizontal", 2}});
  Register<FW_Manager>("FW_Manager");
  Register<GesturesManager>("GesturesManager");
  RegisterSpriteAssetClasses();
  Register<InlineManager>("InlineManager");
  Register<InlineText::HrefInfo>("InlineText.HrefInfo");
  Register<InlineText>("InlineText");
  Register<UI_InlineTextRepeatPressTrigger>("UI_InlineTextRepeatPressTrigger");
  Register<UI_PointerEventListener>("UI_PointerEventListener");
  Register<UI_RendenderTextureListener>("UI_RendenderTextureListener");
  Register<ScrollController>("ScrollController");
  Register<UI_ScrollerFitter>("UI_ScrollerFitter");
  Register<UI_SelectionEntry>("UI_SelectionEntry");
  Register<UI_ToggleGroupTool>("UI_ToggleGroupTool");
  Register<InputFilter>("InputFilter");
  Register<ButtonFilter>("ButtonFilter");
  Register<UnderLineBtn>("UnderLineBtn");
  Register<UIButtonAdaption>("UIButtonAdaption");
  Register<TiledImage>("TiledImage");
  Register<UI_DragFollow>("UI_DragFollow");
  Register<UI_DragListener>("UI_DragListener");
  Register<UI_Utility_FollowTransform>("UI_Utility_FollowTransform");
  Register<UI_Utility_SelectedState>("UI_Utility_SelectedState");
  RegisterWorldTitleClasses();
  RegisterMoverClasses();
}
