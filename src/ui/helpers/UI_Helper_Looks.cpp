// Looks of widgets.
#include "engine/codecs/ColorText.h"
#include "engine/graphics/Material.h"
#include "engine/ui/Images.h"
#include "engine/ui/layout/LayoutGroups.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/SnapScroller.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/helpers/UI_Helper.h"

using engine::Color;
using engine::Image;
using engine::Ref;
using engine::SceneObject;
using engine::Text;

static constexpr engine::Vector4 greyText{0.5f, 0.5f, 0.5f, 1};

void UI_Helper::SetActive(SceneObject* go, bool state) {
  if (go && go->ActiveSelf() != state) go->SetActive(state);
}
bool UI_Helper::GetActive(SceneObject* go) {
  return go && go->ActiveSelf();
}

Ref<SceneObject> UI_Helper::FindRecursiveUI(engine::Transform* kParent, const std::string& kPath) {
  const auto found = kParent ? kParent->Child(kPath) : nullptr;
  return found ? found->Owner() : nullptr;
}

void UI_Helper::AddComponent(SceneObject* obj, const std::string& compStr) {
  if (!obj) return;
  if (compStr == "HorizontalScrollSnap") obj->Add<engine::SnapScroller>();
  if (compStr == "HorizontalLayoutGroup") obj->Add<engine::HorizontalGroup>();
}

static void SetImageMaterial(const SceneObject* go, engine::Material* material) {
  if (!go) return;
  for (const auto& image : go->GetAllBelow<Image>()) image->SetMaterial(material);
  for (const auto& image : go->GetAllBelow<engine::TextureImage>()) image->SetMaterial(material);
}
void UI_Helper::SetGrey(SceneObject* go) {
  SetImageMaterial(go, m_kUIGrey);
}
void UI_Helper::SetColorFul(SceneObject* go) {
  SetImageMaterial(go, nullptr);
}

void UI_Helper::SetImageColor(Image* image, const std::string& colorStr) {
  const auto color = engine::ReadColor(colorStr);
  if (image && color) image->SetColor(*color);
}

// ---------------------------------------------------------------- buttons

static const char* SpriteOf(UI_Helper::ButtonType type, bool isEnabled) {
  using enum UI_Helper::ButtonType;
  if (isEnabled && type == BT_NORMAL_BLUE) return "UI_button_new_b";
  if (isEnabled && type == BT_NORMAL_GREEN) return "UI_button_new_receive";
  if (isEnabled && type == BT_NORMAL_RED) return "UI_button_new_r";
  if (isEnabled && type == BT_NORMAL_VIOLET) return "UI_button_new_v";
  if (isEnabled && type == BT_NORMAL_YELLOW) return "UI_button_new_y";
  return "UI_button_new_g";
}

void UI_Helper::SetButtonState(engine::Button* kButton, bool bState) {
  SetButtonState(kButton, bState, ButtonType::BT_OTHER);
}
void UI_Helper::SetButtonState(engine::Button* kButton, bool bState, ButtonType eType) {
  SetButtonState(kButton, bState, eType, greyText);
}
void UI_Helper::SetButtonState(engine::Button* kButton, const engine::Vector4& color) {
  SetButtonState(kButton, false, ButtonType::BT_OTHER, color);
}

void UI_Helper::SetButtonState(engine::Button* kButton, bool bState, ButtonType eType,
                               const engine::Vector4& color) {
  if (!kButton) return;
  SceneObject& object = *kButton->Owner();
  kButton->SetEnabled(bState);

  const Color textColor = bState ? Color::White() : Color{color.x, color.y, color.z, color.w};
  if (const Ref<Text> own = object.Get<Text>()) own->SetColor(textColor);
  for (const Ref<Text>& text : object.GetAllBelow<Text>()) text->SetColor(textColor);

  const Ref<Image> face = eType == ButtonType::BT_OTHER ? nullptr : object.Get<Image>();
  if (face) {
    face->SetColor(Color::White());
    face->SetSprite(UI_SpriteManager::Instance()->LoadAtlasSprite("UI3Atlas", SpriteOf(eType, bState)));
  }
  for (const Ref<Image>& image : object.GetAllBelow<Image>())
    if (image != face) image->SetColor(bState ? Color::White() : Color{0.5f, 0.5f, 0.5f, 1});
  if (bState)
    SetColorFul(&object);
  else
    SetGrey(&object);
}

// ---------------------------------------------------------------- texts

void UI_Helper::SetChildText(SceneObject* go, std::optional<std::string> textName, const std::string& text,
                             std::optional<std::string> colorStr) {
  if (!go) return;
  for (const Ref<Text>& label : go->GetAllBelow<Text>()) {
    if (!textName || label->Owner()->Name() == *textName) label->SetContent(text);
    if (colorStr) label->SetColor(StringToColor(*colorStr));
  }
}

void UI_Helper::SetInputFieldDefaultText(engine::InputField* kInput, const std::string& kDefaultText) {
  if (auto* text = dynamic_cast<Text*>(kInput ? kInput->Placeholder() : nullptr))
    text->SetContent(kDefaultText);
}
