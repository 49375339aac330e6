#include "ui/anim/Classes.h"

#include "ui/anim/UI_Animation.h"
#include "ui/anim/UI_FadingInfo.h"
#include "ui/anim/UI_GetAssetAnimation.h"
#include "ui/anim/UI_GetAssetAnimationGroup.h"
#include "ui/anim/UI_IncreaseAssetAnimation.h"
#include "ui/anim/UT_AnimaManager.h"

using engine::Register;

void RegisterUiAnimClasses() {
  Register<UT_AnimaManager>("UT_AnimaManager");
  Register<UI_GetAssetIcon>("UI_GetAssetIcon");
  Register<UI_GetAssetAnimation>("UI_GetAssetAnimation");
  Register<UI_SpriteAnimation>("UI_SpriteAnimation");
  Register<UI_GetAssetAnimation2>("UI_GetAssetAnimation2");
  Register<UI_GetAssetAnimation3>("UI_GetAssetAnimation3");
  Register<UI_GetAssetAnimationGroup>("UI_GetAssetAnimationGroup");
  Register<UI_IncreaseAssetAnimation>("UI_IncreaseAssetAnimation");
  Register<UI_FadingInfo>("UI_FadingInfo");
  Register<UI_PanelAnimation>("UI_PanelAnimation");
  Register<UI_Animation>("UI_Animation");
  Register<UIAnimEditorPanel>("UIAnimEditorPanel");
}
