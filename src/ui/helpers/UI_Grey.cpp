#include "ui/helpers/UI_Grey.h"

#include "engine/core/Class.h"
#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"

using engine::Color;

template <class T>
static std::vector<Color> ColorsOf(const std::vector<engine::Ref<T>>& widgets) {
  std::vector<Color> colors;
  for (const engine::Ref<T>& widget : widgets) colors.push_back(widget ? widget->GetColor() : Color::White());
  return colors;
}

// Without a colour each gets its own back, if one was remembered.
template <class T>
static void Paint(const std::vector<engine::Ref<T>>& widgets, const std::vector<Color>& own,
                  const Color* color) {
  for (size_t i = 0; i < widgets.size(); ++i)
    if (widgets[i] && (color || i < own.size())) widgets[i]->SetColor(color ? *color : own[i]);
}

void UI_Grey::Init() {
  m_bGrey = false;
  m_kImageColor = ColorsOf(m_kImage);
  m_kTextColor = ColorsOf(m_kText);
}

void UI_Grey::UnInit() {
  const bool wasGrey = m_bGrey;
  Setpro_Grey(false);
  m_bGrey = wasGrey;
}

void UI_Grey::Setpro_Grey(bool value) {
  static constexpr Color grey{0.5f, 0.5f, 0.5f, 1}, black{0, 0, 0, 1};
  m_bGrey = value;
  for (const engine::Ref<engine::Image>& image : m_kImage)
    if (image) image->SetMaterial(value ? m_kGreyMaterial.Get() : nullptr);
  Paint(m_kImage, m_kImageColor, value ? &black : nullptr);
  Paint(m_kText, m_kTextColor, value ? &grey : nullptr);
}

void Describe(engine::Class<UI_Grey>& type) {
  using T = UI_Grey;
  type.Base<engine::Behaviour>()
      .Scriptable()
      .Field<&T::m_kGreyMaterial>()
      .Field<&T::m_kImage>()
      .Field<&T::m_kText>()
      .Property<&T::pro_Grey, &T::Setpro_Grey>()
      .Method<&T::Init>()
      .Method<&T::UnInit>();
}
