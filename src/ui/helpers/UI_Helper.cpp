// What scripts reach of it; each other source holds one part of the header.
#include "ui/helpers/UI_Helper.h"

#include "engine/core/Class.h"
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
      .Static<&T::m_kInvalidString>()
      .Static<&T::m_kInvalidInfo>()
      .Static<&T::m_kInvalidIconName>()
      .Static<&T::m_kInvalidTextureName>()
      .Static<&T::sStringBuilder>()
      .Static<&T::m_buffer>()
      .Static<&T::m_bufferPos>()
      .Constant("ColorHtmlRegex", T::ColorHtmlRegex)
      .Constant("ColorHtmlCutOffRegex", T::ColorHtmlCutOffRegex)
      .Static<&T::InitStatic>()
      .Static<&T::GetCashIconName>()
      .Static<&T::GetCashName>()
      .Static<&T::GetCashQuality>()
      .Static<&T::ContainsBuildingFuncTitle>()
      .Static<&T::GetBuildingFuncKeyID>()
      .Static<&T::GetBuildingFuncDesc>()
      .Static<&T::GetIconByVector4>()
      .Static<&T::GetNameByVector4>()
      .Static<&T::FomartQualityColorText>()
      .Static<&T::AppendTimeInt>()
      .Static<&T::AppendTimeChar>()
      .Static<&AppendTimeText>("AppendTimeChar")
      .Static<&T::GetTimeString>()
      .Static<&T::GetTimeStringLanguage>()
      .Static<&T::GetServerProtectionTime>()
      .Static<&T::GetItemDesCount>()
      .Static<Overload<double>(&T::GetAssetCount)>()
      .Static<Overload<const std::string&, int32_t>(&T::FormatText)>()
      .Static<Overload<int64_t, int32_t>(&T::FormatText)>()
      .Static<&T::StringToColor>()
      .Static<&SplitBy<&T::StringToVec3>>("StringToVec3")
      .Static<&SplitBy<&T::StringToVec4>>("StringToVec4")
      .Static<&T::StringToFloat>()
      .Static<&T::GetColorHexStr>()
      .AllowNil()
      .Static<&T::GetStrLength>()
      .Static<&T::GetStringWidthAdvance>()
      .AllowNil()
      .Static<&T::CutOffText>()
      .AllowNil();
}

static void DescribeLayout(engine::Class<T>& type) {
  using engine::GridGroup;
  type.Static<Overload<GridGroup*, bool>(&T::ResetGridSize)>()
      .AllowNil()
      .Static<Overload<GridGroup*, bool, int32_t, float>(&T::ResetGridSize)>()
      .AllowNil()
      .Static<Overload<GridGroup*>(&T::ResetGridLayoutSize)>()
      .AllowNil()
      .Static<Overload<GridGroup*, bool, bool>(&T::ResetGridLayoutSize)>()
      .AllowNil()
      .Static<&T::ResetRectTransformSize>()
      .AllowNil()
      .Static<&T::ResetVerticalLayoutSize>()
      .AllowNil()
      .Static<&T::ResetHorizontalLayoutSize>()
      .AllowNil()
      .Static<&T::SetVerticalLayoutPos>()
      .AllowNil()
      .Static<&T::SetHorizontalLayoutPos>()
      .AllowNil()
      .Static<&T::ResetVerticalContentSizeFilter>()
      .AllowNil()
      .Static<&T::ResetParentSizeByChild>()
      .AllowNil()
      .Static<&T::ResizeFitter>()
      .AllowNil()
      .Static<&T::GetItemPosition>()
      .Static<&T::CenterOnItem>()
      .AllowNil()
      .Static<&T::GetWidgetWorldPoint>()
      .AllowNil()
      .Static<&T::GetWorldPointInWidget>()
      .AllowNil()
      .Static<&T::JumpToScrollRectChild>()
      .AllowNil()
      .Static<&T::RectTransformToScreenSpace>()
      .AllowNil()
      .Static<&T::GetScreenCoordinates>()
      .AllowNil()
      .Static<&T::ScreenCenter>()
      .StaticProperty<&T::Camera2D>();
}

static void DescribeLooks(engine::Class<T>& type) {
  using engine::Button;
  using engine::Vector4;
  using Type = T::ButtonType;
  type.Static<&T::AllocGFX>()
      .AllowNil()
      .Static<&T::DeallocGFX>()
      .AllowNil()
      .Static<&T::AttachGfx>()
      .AllowNil()
      .Static<&T::AttachGfxInUI>()
      .AllowNil()
      .Static<&T::AllocGfxUE>()
      .Static<&T::UnAttachGfx>()
      .Static<Overload<RD_Gfx*, engine::Transform*>(&T::SetAboveUI)>()
      .AllowNil()
      .Static<Overload<RD_Gfx*, engine::Transform*, int32_t>(&T::SetAboveUI)>()
      .AllowNil()
      .Static<&T::SetCanvasSortingOrderDelta>()
      .AllowNil()
      .Static<&T::AllocTexture>()
      .Static<&T::DeallocTexture>()
      .AllowNil()
      .Static<&T::SetTexture>()
      .AllowNil()
      .Static<&T::DownLoadPlayerHeadTexture>()
      .AllowNil()
      .Static<&T::SetPlayerInfo>()
      .AllowNil()
      .Static<&T::LoadCityTex>()
      .Static<&T::LoadCityMat>()
      .Static<&T::SetActive>()
      .AllowNil()
      .Static<&T::GetActive>()
      .AllowNil()
      .Static<&T::FindRecursiveUI>()
      .AllowNil()
      .Static<&T::AddComponent>()
      .AllowNil()
      .Static<&T::SetGrey>()
      .AllowNil()
      .Static<&T::SetColorFul>()
      .AllowNil()
      .Static<&T::SetImageColor>()
      .AllowNil()
      .Static<Overload<Button*, bool>(&T::SetButtonState)>()
      .AllowNil()
      .Static<Overload<Button*, bool, Type>(&T::SetButtonState)>()
      .AllowNil()
      .Static<Overload<Button*, const Vector4&>(&T::SetButtonState)>()
      .AllowNil()
      .Static<Overload<Button*, bool, Type, const Vector4&>(&T::SetButtonState)>()
      .AllowNil()
      .Static<&T::SetChildText>()
      .AllowNil()
      .Static<&T::SetInputFieldDefaultText>()
      .AllowNil();
}

static void DescribeMotion(engine::Class<T>& type) {
  type.Static<&T::PlayTween>()
      .AllowNil()
      .Static<&T::PlayChildTween>()
      .AllowNil()
      .Static<&T::KillTween>()
      .AllowNil()
      .Static<&T::PlayTweenByName>()
      .AllowNil()
      .Static<&T::PlayChildTweenByName>()
      .AllowNil()
      .Static<&T::PlayTweenForLoopScroll>()
      .AllowNil()
      .Static<&T::TweenAnimationPlayLua>()
      .AllowNil()
      .Static<&T::SetColorForEvent>()
      .AllowNil()
      .Static<&T::PlaySequence>()
      .AllowNil()
      .Static<&T::PlayChildSequence>()
      .AllowNil()
      .Static<&T::PlaySequenceNoDelay>()
      .AllowNil()
      .Static<&T::StopSequence>()
      .AllowNil()
      .Static<&T::StopChildSequence>()
      .AllowNil()
      .Static<&T::ClearSequenceSnapshots>()
      .AllowNil();
}

static void DescribeBridges(engine::Class<T>& type) {
  type.Static<Overload<int32_t>(&T::GetMainUIIconPosition)>()
      .Static<Overload<const T::Reward&>(&T::GetMainUIIconPosition)>()
      .Static<&T::GetMainUIIconGameObject>()
      .Static<&T::CallMainUIFunc>()
      .Static<&T::ShowChangeNameFirst>()
      .Static<&T::ShowGetItemWindow>()
      .Static<&T::OnMapActionClose>()
      .Static<&T::OpenMapAction>()
      .Static<&T::IsStatue>()
      .Static<&T::ValideActionTypeList>()
      .Static<&T::ShowSceneLoaderBackGround>()
      .Static<&T::IsInEditor>()
      .Static<&T::IsBangScreen>()
      .Static<&T::GetSystemKeyboardHeight>();
}

void Describe(engine::Class<UI_Helper>& type) {
  using enum UI_Helper::ButtonType;
  type.Scriptable()
      .Enum<BT_NORMAL_BLUE, BT_NORMAL_GREEN, BT_NORMAL_RED, BT_NORMAL_VIOLET, BT_NORMAL_YELLOW, BT_OTHER>();
  DescribeTexts(type);
  DescribeLayout(type);
  DescribeLooks(type);
  DescribeMotion(type);
  DescribeBridges(type);
}
