// What scripts reach of it; each other source holds one part of the header.
#include "ui/helpers/UI_Helper.h"

#include "engine/graphics/Camera.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Texture.h"
#include "engine/timeline/Sequence.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Images.h"
#include "engine/ui/layout/LayoutGroups.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/ScrollView.h"
#include "protocol/Common.h"
#include "protocol/March.h"
#include "protocol/Player.h"
#include "render/effects/RD_Gfx.h"
#include "util/ScriptSeparator.h"

using engine::Overload;
using T = UI_Helper;

// Scripts may give a character as a text, too.
static void AppendTimeText(std::string_view character) {
  T::sStringBuilder += character;
}

static void DescribeTexts(engine::Class<T>& type) {
  type.New<>()
      .Static<&T::m_kInvalidString>("m_kInvalidString")
      .Static<&T::m_kInvalidInfo>("m_kInvalidInfo")
      .Static<&T::m_kInvalidIconName>("m_kInvalidIconName")
      .Static<&T::m_kInvalidTextureName>("m_kInvalidTextureName")
      .Static<&T::sStringBuilder>("sStringBuilder")
      .Static<&T::m_buffer>("m_buffer")
      .Static<&T::m_bufferPos>("m_bufferPos")
      .Constant("ColorHtmlRegex", T::ColorHtmlRegex)
      .Constant("ColorHtmlCutOffRegex", T::ColorHtmlCutOffRegex)
      .Static<&T::InitStatic>("InitStatic")
      .Static<&T::GetCashIconName>("GetCashIconName")
      .Static<&T::GetCashName>("GetCashName")
      .Static<&T::GetCashQuality>("GetCashQuality")
      .Static<&T::ContainsBuildingFuncTitle>("ContainsBuildingFuncTitle")
      .Static<&T::GetBuildingFuncKeyID>("GetBuildingFuncKeyID")
      .Static<&T::GetBuildingFuncDesc>("GetBuildingFuncDesc")
      .Static<&T::GetIconByVector4>("GetIconByVector4")
      .Static<&T::GetNameByVector4>("GetNameByVector4")
      .Static<&T::FomartQualityColorText>("FomartQualityColorText")
      .Static<&T::AppendTimeInt>("AppendTimeInt")
      .Static<&T::AppendTimeChar>("AppendTimeChar")
      .Static<&AppendTimeText>("AppendTimeChar")
      .Static<&T::GetTimeString>("GetTimeString")
      .Static<&T::GetTimeStringLanguage>("GetTimeStringLanguage")
      .Static<&T::GetServerProtectionTime>("GetServerProtectionTime")
      .Static<&T::GetItemDesCount>("GetItemDesCount")
      .Static<Overload<double>(&T::GetAssetCount)>("GetAssetCount")
      .Static<Overload<const std::string&, int32_t>(&T::FormatText)>("FormatText")
      .Static<Overload<int64_t, int32_t>(&T::FormatText)>("FormatText")
      .Static<&T::StringToColor>("StringToColor")
      .Static<&SplitBy<&T::StringToVec3>>("StringToVec3")
      .Static<&SplitBy<&T::StringToVec4>>("StringToVec4")
      .Static<&T::StringToFloat>("StringToFloat")
      .Static<&T::GetColorHexStr>("GetColorHexStr")
      .Static<&T::GetStrLength>("GetStrLength")
      .Static<&T::GetStringWidthAdvance>("GetStringWidthAdvance")
      .Static<&T::CutOffText>("CutOffText");
}

static void DescribeLayout(engine::Class<T>& type) {
  using engine::GridGroup;
  type.Static<Overload<GridGroup*, bool>(&T::ResetGridSize)>("ResetGridSize")
      .Static<Overload<GridGroup*, bool, int32_t, float>(&T::ResetGridSize)>("ResetGridSize")
      .Static<Overload<GridGroup*>(&T::ResetGridLayoutSize)>("ResetGridLayoutSize")
      .Static<Overload<GridGroup*, bool, bool>(&T::ResetGridLayoutSize)>("ResetGridLayoutSize")
      .Static<&T::ResetRectTransformSize>("ResetRectTransformSize")
      .Static<&T::ResetVerticalLayoutSize>("ResetVerticalLayoutSize")
      .Static<&T::ResetHorizontalLayoutSize>("ResetHorizontalLayoutSize")
      .Static<&T::SetVerticalLayoutPos>("SetVerticalLayoutPos")
      .Static<&T::SetHorizontalLayoutPos>("SetHorizontalLayoutPos")
      .Static<&T::ResetVerticalContentSizeFilter>("ResetVerticalContentSizeFilter")
      .Static<&T::ResetParentSizeByChild>("ResetParentSizeByChild")
      .Static<&T::ResizeFitter>("ResizeFitter")
      .Static<&T::GetItemPosition>("GetItemPosition")
      .Static<&T::CenterOnItem>("CenterOnItem")
      .Static<&T::GetWidgetWorldPoint>("GetWidgetWorldPoint")
      .Static<&T::GetWorldPointInWidget>("GetWorldPointInWidget")
      .Static<&T::JumpToScrollRectChild>("JumpToScrollRectChild")
      .Static<&T::RectTransformToScreenSpace>("RectTransformToScreenSpace")
      .Static<&T::GetScreenCoordinates>("GetScreenCoordinates")
      .Static<&T::ScreenCenter>("ScreenCenter")
      .StaticProperty<&T::Camera2D>("Camera2D");
}

static void DescribeLooks(engine::Class<T>& type) {
  using engine::Button;
  using engine::Vector4;
  using Type = T::ButtonType;
  type.Static<&T::AllocGFX>("AllocGFX")
      .Static<&T::DeallocGFX>("DeallocGFX")
      .Static<&T::AttachGfx>("AttachGfx")
      .Static<&T::AttachGfxInUI>("AttachGfxInUI")
      .Static<&T::AllocGfxUE>("AllocGfxUE")
      .Static<&T::UnAttachGfx>("UnAttachGfx")
      .Static<Overload<RD_Gfx*, engine::Transform*>(&T::SetAboveUI)>("SetAboveUI")
      .Static<Overload<RD_Gfx*, engine::Transform*, int32_t>(&T::SetAboveUI)>("SetAboveUI")
      .Static<&T::SetCanvasSortingOrderDelta>("SetCanvasSortingOrderDelta")
      .Static<&T::AllocTexture>("AllocTexture")
      .Static<&T::DeallocTexture>("DeallocTexture")
      .Static<&T::SetTexture>("SetTexture")
      .Static<&T::DownLoadPlayerHeadTexture>("DownLoadPlayerHeadTexture")
      .Static<&T::SetPlayerInfo>("SetPlayerInfo")
      .Static<&T::LoadCityTex>("LoadCityTex")
      .Static<&T::LoadCityMat>("LoadCityMat")
      .Static<&T::SetActive>("SetActive")
      .Static<&T::GetActive>("GetActive")
      .Static<&T::FindRecursiveUI>("FindRecursiveUI")
      .Static<&T::AddComponent>("AddComponent")
      .Static<&T::SetGrey>("SetGrey")
      .Static<&T::SetColorFul>("SetColorFul")
      .Static<&T::SetImageColor>("SetImageColor")
      .Static<Overload<Button*, bool>(&T::SetButtonState)>("SetButtonState")
      .Static<Overload<Button*, bool, Type>(&T::SetButtonState)>("SetButtonState")
      .Static<Overload<Button*, const Vector4&>(&T::SetButtonState)>("SetButtonState")
      .Static<Overload<Button*, bool, Type, const Vector4&>(&T::SetButtonState)>("SetButtonState")
      .Static<&T::SetChildText>("SetChildText")
      .Static<&T::SetInputFieldDefaultText>("SetInputFieldDefaultText");
}

static void DescribeMotion(engine::Class<T>& type) {
  type.Static<&T::PlayTween>("PlayTween")
      .Static<&T::PlayChildTween>("PlayChildTween")
      .Static<&T::KillTween>("KillTween")
      .Static<&T::PlayTweenByName>("PlayTweenByName")
      .Static<&T::PlayChildTweenByName>("PlayChildTweenByName")
      .Static<&T::PlayTweenForLoopScroll>("PlayTweenForLoopScroll")
      .Static<&T::TweenAnimationPlayLua>("TweenAnimationPlayLua")
      .Static<&T::SetColorForEvent>("SetColorForEvent")
      .Static<&T::PlaySequence>("PlaySequence")
      .Static<&T::PlayChildSequence>("PlayChildSequence")
      .Static<&T::PlaySequenceNoDelay>("PlaySequenceNoDelay")
      .Static<&T::StopSequence>("StopSequence")
      .Static<&T::StopChildSequence>("StopChildSequence")
      .Static<&T::ClearSequenceSnapshots>("ClearSequenceSnapshots");
}

static void DescribeBridges(engine::Class<T>& type) {
  type.Static<Overload<int32_t>(&T::GetMainUIIconPosition)>("GetMainUIIconPosition")
      .Static<Overload<const T::Reward&>(&T::GetMainUIIconPosition)>("GetMainUIIconPosition")
      .Static<&T::GetMainUIIconGameObject>("GetMainUIIconGameObject")
      .Static<&T::CallMainUIFunc>("CallMainUIFunc")
      .Static<&T::ShowChangeNameFirst>("ShowChangeNameFirst")
      .Static<&T::ShowGetItemWindow>("ShowGetItemWindow")
      .Static<&T::OnMapActionClose>("OnMapActionClose")
      .Static<&T::OpenMapAction>("OpenMapAction")
      .Static<&T::IsStatue>("IsStatue")
      .Static<&T::ValideActionTypeList>("ValideActionTypeList")
      .Static<&T::ShowSceneLoaderBackGround>("ShowSceneLoaderBackGround")
      .Static<&T::IsInEditor>("IsInEditor")
      .Static<&T::IsBangScreen>("IsBangScreen")
      .Static<&T::GetSystemKeyboardHeight>("GetSystemKeyboardHeight");
}

void Describe(engine::Class<UI_Helper>& type) {
  DescribeTexts(type);
  DescribeLayout(type);
  DescribeLooks(type);
  DescribeMotion(type);
  DescribeBridges(type);
}
