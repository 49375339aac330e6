#include "app/GameMain.h"
#include "app/device/UT_PerformanceSettings.h"
#include "app/scenes/Pv_SceneLoaderBackGround.h"
#include "engine/codecs/Text.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/ScreenEffects.h"
#include "engine/platform/Preferences.h"
#include "ui/helpers/UI_Helper.h"
#include "util/UT_Helper.h"

using engine::Light;
using engine::Preferences;
using engine::RenderTexture;
using engine::Transform;

namespace {

constexpr int largestWidth = 900;
constexpr float usualOrder = 4, orderOverScreens = 6;

// That of the screen, which shows it.
std::pair<int, int> ViewSize() {
  const engine::Screen& screen = engine::Screen::Current();
  if (screen.Width() <= largestWidth) return {screen.Width(), screen.Height()};
  const float shape = static_cast<float>(screen.Height()) / static_cast<float>(screen.Width());
  return {largestWidth, static_cast<int>(shape * largestWidth)};
}

int HdrPreference() {
  return Preferences::Shared().GetInt(Pv_SceneLoaderBackGround::HDR);
}

// The camera's screen effects are its bloom.
void SetHdr(engine::Camera& camera, bool on) {
  camera.SetAllowsHdr(on);
  if (const auto effects = camera.Get<engine::ScreenEffects>()) effects->SetEnabled(on);
}

// At the end of the frame, so that nothing flickers when a screen closes and another one opens.
engine::Task SwitchLater(engine::Ref<engine::Camera> camera, bool on) {
  co_await engine::EndOfFrame();
  if (camera) camera->Owner()->SetActive(on);
}

}  // namespace

void GameMain::AllocRT() {
  if (m_kUIRt) return;
  const auto [width, height] = ViewSize();
  const bool isHdr =
      UT_PerformanceSettings::Instance()->CurrentQuality() == UT_Helper::HIGH_QUALITY && HdrPreference() == 1;
  m_kUIRt = engine::MakeAsset<RenderTexture>(
      width, height, isHdr ? RenderTexture::Format::Hdr : RenderTexture::Format::Rgba8, 16);
  m_kUIRt->SetName("UIRender");
  const auto fit = [this] {
    const auto [width, height] = ViewSize();
    m_kUIRt->Resize(width, height);
  };
  engine::Screen::Current().SizeChanged.Add({this, fit});
}

RenderTexture* GameMain::Get3DRenderTexture() {
  SetUIRenderTexture();
  return Get3DRenderTextureWithoutReset();
}

RenderTexture* GameMain::Get3DRenderTextureWithoutReset() {
  AllocRT();
  return m_kUIRt;
}

void GameMain::SetUIRenderTexture() {
  m_kUI3DRenderCamera->SetTarget(m_kUIRt);
}

void GameMain::Set3DUICameraFOV(float fFieldOfView) {
  RunTask(SwitchLater(m_kUI3DRenderCamera, true));
  m_kUI3DRenderCamera->SetFieldOfView(fFieldOfView);
}

void GameMain::SetBGAndLayer(int32_t iShowBackGround, int32_t iOverUI) {
  m_kUI3DBackGround->SetActive(iShowBackGround == 1);
  m_kUI3DRenderCamera->SetOrder(iOverUI == 1 ? orderOverScreens : usualOrder);
}

void GameMain::SetBloomOptimizedVisible(int32_t iShowBackGround, int32_t iOverUI) {
  RunTask(SwitchLater(m_kUI3DRenderCamera, true));
  SetBGAndLayer(iShowBackGround, iOverUI);
  if (m_kUI2DRenderCamera && UT_PerformanceSettings::Instance()->CurrentQuality() != UT_Helper::LOW_QUALITY &&
      HdrPreference() != 0)
    SetHdr(*m_kUI2DRenderCamera, true);
}

void GameMain::SetBloomOptimizedInvisible() {
  Close3DUICamera();
  SetBGAndLayer(0, 0);
}

void GameMain::Close3DUICamera() {
  RunTask(SwitchLater(m_kUI3DRenderCamera, false));
  if (m_kUI2DRenderCamera) SetHdr(*m_kUI2DRenderCamera, false);
}

void GameMain::AddRenderModel(Transform* kModel) {
  kModel->SetParent(m_kUI3DRenderNode, false);
}

void GameMain::AddRenderModel(Transform* kModel, bool bHero) {
  AddRenderModel(kModel);
  if (!bHero) ReuseModelLight();
}

void GameMain::ClearRenderNode() {
  for (Transform* child : std::vector(m_kUI3DRenderNode->Children())) engine::Destroy(child->Owner());
}

void GameMain::SetUI3DRenderLight(bool bUnit) {
  if (bUnit) ReuseModelLight();
}

void GameMain::ReuseModelLight() {
  if (!m_kModelLight && m_kUnitLight) m_kModelLight = m_kUnitLight->Owner()->GetBelow<Light>(true);
  if (m_kUnitLight) m_kUnitLight->Owner()->SetActive(true);
  if (!m_kModelLight) return;

  Transform& place = m_kModelLight->GetTransform();
  place.SetLocalPosition({0, 2.8f, 1.7f});
  place.SetLocalAngles({50.1f, 147.7f, -65});
  Light& light = *m_kModelLight;
  light.SetType(Light::Type::Directional);
  light.SetColor(UI_Helper::StringToColor("#FFF2E9"));
  light.SetIntensity(0.9f);
  light.SetBounce(0);
  light.SetShadows(Light::Shadows::Soft);
  light.SetShadowStrength(0.6f);
  light.SetShadowResolution(0);
  light.SetShadowBias(0.06f);
  light.SetShadowNormalBias(0);
  light.SetShadowNear(0.1f);
  light.SetImportance(Light::Importance::Auto);
}

void GameMain::SetModelLight(std::string_view kConfig) {
  ReuseModelLight();
  if (!m_kModelLight) return;
  Light& light = *m_kModelLight;
  Transform& place = light.GetTransform();
  for (const std::string_view entry : engine::Split(kConfig, '|')) {
    const auto parts = engine::Split(entry, '=');
    if (parts.size() != 2) continue;
    const std::string key = engine::LowerCase(parts[0]);
    const std::string value(parts[1]);
    if (key == "color") light.SetColor(UI_Helper::StringToColor(value));
    if (key == "pos") place.SetLocalPosition(UI_Helper::StringToVec3(value, ' '));
    if (key == "rotate") place.SetLocalAngles(UI_Helper::StringToVec3(value, ' '));
    if (key == "intensity") light.SetIntensity(UI_Helper::StringToFloat(value));
    if (key == "indirect") light.SetBounce(UI_Helper::StringToFloat(value));
    if (key == "nearplane") light.SetShadowNear(UI_Helper::StringToFloat(value));
    if (key == "normalbias") light.SetShadowNormalBias(UI_Helper::StringToFloat(value));
    if (key == "bias") light.SetShadowBias(UI_Helper::StringToFloat(value));
    if (key == "strength") light.SetShadowStrength(UI_Helper::StringToFloat(value));
  }
}

void GameMain::ShowARHero() {
  if (!isShowARHero || m_kUI3DRenderNode->ChildCount() == 0) return;
  Transform* hero = m_kUI3DRenderNode->ChildAt(0);
  hero->SetLocalPosition({0, -3.5f, -0.81f});
  hero->SetLocalAngles({-90, 180, 0});
}
