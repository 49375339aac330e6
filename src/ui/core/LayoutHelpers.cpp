#include "ui/core/LayoutHelpers.h"

#include <cmath>

#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/Fitters.h"

using engine::Graphic;
using engine::LayoutElement;
using engine::Vector2;

// ---------------------------------------------------------------- elements

void UI_ElementAlignment::OnEnabled() {
  for (const auto& element : m_kElements) {
    if (!element) continue;
    element->VerticesChanged.Add(engine::Bind<&UI_ElementAlignment::Resize>(this));
    element->GetRect().SetPivot({0.5f, 0.5f});
  }
}

void UI_ElementAlignment::OnDisabled() {
  for (const auto& element : m_kElements)
    if (element) element->VerticesChanged.Remove(engine::Bind<&UI_ElementAlignment::Resize>(this));
}

// A size that the layout has already stays; else it is that of the rectangle, or of the picture.
static void SetPictureSize(LayoutElement& layout, Vector2 rect, Vector2 picture) {
  if (layout.PreferredWidth() <= 0) layout.SetPreferredWidth(rect.x > 0 ? rect.x : picture.x);
  if (layout.PreferredHeight() <= 0) layout.SetPreferredHeight(rect.y > 0 ? rect.y : picture.y);
}

static void SetSize(const Graphic& element) {
  const auto found = element.Get<LayoutElement>();
  LayoutElement& layout = found ? *found : element.Owner()->Add<LayoutElement>();
  const Vector2 rect = element.GetRect().Size();
  if (const auto* text = dynamic_cast<const engine::Text*>(&element)) {
    layout.SetPreferredWidth(text->PreferredWidth());
    layout.SetPreferredHeight(text->PreferredHeight());
  } else if (dynamic_cast<const engine::TextureImage*>(&element)) {
    SetPictureSize(layout, rect, element.GetTexture() ? element.GetTexture()->Size() : Vector2());
  } else if (const auto* image = dynamic_cast<const engine::Image*>(&element)) {
    SetPictureSize(layout, rect, image->GetSprite() ? image->GetSprite()->Size() : Vector2());
  } else {
    layout.SetPreferredWidth(rect.x);
    layout.SetPreferredHeight(rect.y);
  }
}

void UI_ElementAlignment::Resize() {
  for (const auto& element : m_kElements)
    if (element) SetSize(*element);
}

// ---------------------------------------------------------------- parents

void UI_AdjustParentSizeByChild::OnStarted() {
  group_ = Get<engine::CanvasGroup>();
  if (!group_) group_ = &Owner()->Add<engine::CanvasGroup>();
  group_->SetAlpha(0);
}

void UI_AdjustParentSizeByChild::ResetSize() {
  constexpr float tolerance = 2;
  const Vector2 parent = parGameObject->Size(), child = childGameObject->Size();
  if (m_aType == AxisType::AT_Vertical) {
    const float height = child.y + HeightSpace;
    if (std::abs(height - parent.y) >= tolerance) return parGameObject->SetHeight(height);
  } else if (m_aType == AxisType::AT_Horizontal) {
    const float width = child.x + WidthSpace;
    if (std::abs(width - parent.x) >= tolerance) return parGameObject->SetWidth(width);
  } else {
    return;
  }
  if (group_ && group_->Alpha() < 1) group_->SetAlpha(1);
}

// ---------------------------------------------------------------- what can't be used

void UI_Invalid::OnStarted() {
  m_kImages = Owner()->GetAllBelow<engine::Image>();
  m_kLabels = Owner()->GetAllBelow<engine::Text>();
}

void UI_Invalid::OnStep() {
  for (const auto& image : m_kImages) {
    if (!image) continue;
    if (image->GetMaterial() != m_kMaterial_UIInvalid.Get()) image->SetMaterial(m_kMaterial_UIInvalid.Get());
    image->SetColor(engine::Color::Black());
  }
  for (const auto& label : m_kLabels)
    if (label) label->SetColor({0.5f, 0.5f, 0.5f, 1});
}

// ---------------------------------------------------------------- descriptions

void Describe(engine::Class<UI_ElementAlignment>& type) {
  using T = UI_ElementAlignment;
  using enum T::AlignmentType;
  type.Base<engine::UiPart>()
      .Enum<AT_HORIZONTAL, AT_VERTICAL>()
      .Field<&T::m_eAlignmentType>()
      .Field<&T::m_kElements>()
      .Field<&T::m_fGap>()
      .Field<&T::m_bAutoSet>();
}
void Describe(engine::Class<UI_AdjustParentSizeByChild>& type) {
  using T = UI_AdjustParentSizeByChild;
  using enum T::AxisType;
  type.Base<engine::UiPart>()
      .Enum<AT_Horizontal, AT_Vertical>()
      .Field<&T::parGameObject>()
      .Field<&T::childGameObject>()
      .Field<&T::m_aType>()
      .Field<&T::HeightSpace>()
      .Field<&T::WidthSpace>();
}
void Describe(engine::Class<UI_Invalid>& type) {
  type.Base<engine::UiPart>().Field<&UI_Invalid::m_kMaterial_UIInvalid>();
}
