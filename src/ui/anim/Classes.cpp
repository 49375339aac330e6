#include "ui/anim/Classes.h"

#include "engine/core/Class.h"
#include "ui/anim/Movers.h"
#include "ui/anim/UI_Animation.h"
#include "ui/anim/UI_FadingInfo.h"
#include "ui/anim/UI_GetAssetAnimation.h"
#include "ui/anim/UI_GetAssetAnimation2.h"
#include "ui/anim/UI_GetAssetAnimationGroup.h"
#include "ui/anim/UI_GetAssetIcon.h"
#include "ui/anim/UI_IncreaseAssetAnimation.h"
#include "ui/anim/UI_Sequence_Image.h"
#include "ui/anim/UT_AnimaManager.h"
#include "ui/anim/UT_SimpleAnimation.h"
#include "ui/anim/UT_TreeAnima.h"

void RegisterUiAnimClasses() {
  engine::Register<UT_AnimaManager>();
  engine::Register<UI_GetAssetIcon>();
  engine::Register<UI_GetAssetAnimation>();
  engine::Register<UI_SpriteAnimation>();
  engine::Register<UI_GetAssetAnimation2>();
  engine::Register<UI_GetAssetAnimation3>();
  engine::Register<UI_GetAssetAnimationGroup>();
  engine::Register<UI_IncreaseAssetAnimation>();
  engine::Register<UI_FadingInfo>();
  engine::Register<UI_PanelAnimation>();
  engine::Register<UI_Animation>();
  engine::Register<UIAnimEditorPanel>();
  engine::Register<UT_SimpleAnimation>();
  engine::Register<UT_TreeAnima>();
  engine::Register<UI_Sequence_Image>();
  engine::Register<UI_PosMoveAnim>();
  engine::Register<Rotate>();
  engine::Register<PlayAllTween>();
  engine::Register<UI_ButtonRotate>();
}
