/*
 * Stages a hero behind the loading screen, seen by the 3D UI camera and shown as a texture on
 * m_kRawImage. On creation an HDR probe runs unless the preferences already hold its result;
 * either way SetRt then brings up the logo. ShowOrHide(true) reads model and light from the
 * preferences, builds stage and hero if no hero stands yet, and sets up the camera. Bloom is
 * switched on once there is no logo: directly in ShowOrHide, or at the end of Dissolve. Release
 * drops the copies, so the next showing builds them afresh.
 */
#include "app/scenes/Pv_SceneLoaderBackGround.h"

#include <algorithm>

#include "app/GameMain.h"
#include "app/device/UT_PerformanceSettings.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "engine/animation/Tweens.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Renderer.h"
#include "engine/platform/Preferences.h"
#include "render/animation/RD_Visible_Animator.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"

using engine::Camera;
using engine::Color;
using engine::Log;
using engine::Preferences;
using engine::Ref;
using engine::RenderTexture;
using engine::SceneObject;
using engine::Transform;

namespace {

// Position, angles and scale are all set after the parent, so whatever transform the template was
// saved with has no effect.
void PlaceIn(Transform* parent, Transform& child, const engine::Vector3& position) {
  child.SetParent(parent, false);
  child.SetLocalPosition(position);
  child.SetLocalAngles({});
  child.SetLocalScale(engine::Vector3::One());
}

// The cast yields null both for a missing template and for one that is no scene object, so callers
// need a single null check.
Ref<SceneObject> CopyTemplate(const Ref<engine::Object>& original) {
  const auto* object = dynamic_cast<SceneObject*>(original.Get());
  return object ? &SceneObject::Copy(*object) : nullptr;
}

}  // namespace

Ref<Pv_SceneLoaderBackGround> Pv_SceneLoaderBackGround::Instance() {
  // Looks the object up by name while none is known, so this also works before OnCreated has run.
  // The result is null when the object isn't found.
  if (!instance)
    if (const Ref<SceneObject> object = engine::Scenes::FindObject("LoadingBackground"))
      instance = object->Get<Pv_SceneLoaderBackGround>();
  return instance;
}

void Pv_SceneLoaderBackGround::OnCreated() {
  instance = this;
  // The presence of the preference is enough: a stored 0 is an answer too, so the probe isn't
  // repeated on a device that failed it.
  if (Preferences::Shared().Has(HDR))
    SetRt();
  else
    m_kCoroutine = UT_CoroutineManager::Instance()->StartCast(_probeHdr());
}

void Pv_SceneLoaderBackGround::OnStep() {
  // SetRt sets m_bSucc as the last step of the probe. Clearing the handle makes this branch run
  // once.
  if (!m_bSucc || m_kCoroutine == engine::TaskHandle()) return;
  UT_CoroutineManager::Instance()->StopTask(m_kCoroutine);
  m_kCoroutine = {};
}

void Pv_SceneLoaderBackGround::SetRt() {
  if (m_kLogoGroup) m_kLogoGroup->SetAlpha(1);
  m_bSucc = true;
}

// Draws nothing but a red background, and looks whether red comes out.
engine::Task Pv_SceneLoaderBackGround::_probeHdr() {
  Log::Info(std::string(48, '-'));
  engine::Held<RenderTexture> target =
      engine::MakeAsset<RenderTexture>(10, 10, RenderTexture::Format::Hdr, 16);
  Ref<Camera> camera = &Owner()->Add<Camera>();
  // With no layers to draw, the clear colour is all that can reach the target.
  camera->SetLayers(0);
  camera->SetClear(Camera::Clear::Color);
  camera->SetClearColor(m_kColor);
  camera->SetTarget(target);
  co_await engine::EndOfFrame();
  camera->Render();  // a minimized window's frames aren't drawn

  RenderTexture::SetActive(target);
  const engine::Picture picture = RenderTexture::Read();
  // Reading takes place on the active target, so it is made active just for the read and put back
  // before the camera goes.
  RenderTexture::SetActive(nullptr);
  engine::Destroy(camera);

  // Scales the channels from 0..1 to bytes: {1, 0, 0, 1} becomes 255, 0, 0, 255.
  const uint8_t wanted[] = {uint8_t(m_kColor.r * 255), uint8_t(m_kColor.g * 255), uint8_t(m_kColor.b * 255),
                            uint8_t(m_kColor.a * 255)};
  // An empty picture counts as a failure. Of each row the first pixel is compared, four bytes
  // each: with a width of 10, row 3 starts at byte 120.
  bool isRed = picture.height > 0;
  for (int row = 0; row < picture.height; ++row)
    isRed &= std::equal(wanted, wanted + 4, &picture.pixels[size_t(row) * picture.width * 4]);
  Preferences::Shared().SetInt(HDR, isRed);
  SetRt();
}

void Pv_SceneLoaderBackGround::ShowOrHide(bool bShow, bool releaseTex) {
  if (m_kRoot) m_kRoot->SetActive(bShow);
  if (m_kSceneRoot) m_kSceneRoot->SetActive(bShow);
  const Ref<GameMain> game = GameMain::Instance();
  if (!bShow) {
    game->SetBloomOptimizedInvisible();
    if (releaseTex) Release();
    return;
  }

  const std::string chosen = Preferences::Shared().GetText("loadingModelName");
  // The suffix is taken off because the stage's name comes from the plain name; _buildStage adds
  // it again where the quality asks for it. "HR_Marshal_Low" becomes "HR_Marshal".
  m_kDefaltModel = chosen.empty() ? DEFAULT_HERO : engine::ReplaceAll(chosen, "_Low", "");
  const std::string light = Preferences::Shared().GetText("loadingModelLight");
  if (light.empty())
    game->ReuseModelLight();
  else
    game->SetModelLight(light);
  // A hero that already stands is kept even if the preference has changed since. Call Release
  // first to get the new choice.
  const bool isBuilt = m_kHeroGameObj || _buildStage();
  m_kRawImage->Owner()->SetActive(isBuilt);
  if (!isBuilt) return;

  Transform& camera = game->m_kUI3DRenderCamera->GetTransform();
  camera.SetLocalPosition({0, 25, -65.78f});
  camera.SetLocalAngles({0, 180, 0});
  game->Set3DUICameraFOV(20);
  m_kRawImage->SetTexture(game->Get3DRenderTextureWithoutReset());
  game->SetUIRenderTexture();
  // While there is still a logo, bloom waits for Dissolve to finish.
  if (!m_kLogoGroup) game->SetBloomOptimizedVisible(0, 0);
}

// The step of 20 lifts this canvas past two more of the screens' canvases. Without a canvas on
// this object nothing happens.
void Pv_SceneLoaderBackGround::CoverScreens(bool bCover) {
  // Of the screens' canvases, which are 10 apart, the first or all but the last, which has the questions.
  if (const auto canvas = Get<engine::Canvas>()) canvas->SetSortingOrder(bCover ? 35 : 15);
}

// The hero on his stage. False when one of them is missing.
bool Pv_SceneLoaderBackGround::_buildStage() {
  const Ref<UT_PrefabPoolManager> templates = UT_PrefabPoolManager::Instance();
  if (m_kSceneRoot) engine::Destroy(m_kSceneRoot);  // its hero was missing
  // Must be derived before "_Low" may be added below: "HR_Marshal" gives "Loading_Marshal" at
  // every quality, while the hero's own name may become "HR_Marshal_Low".
  const std::string stageName = engine::ReplaceAll(m_kDefaltModel, "HR", "Loading");
  m_kSceneRoot = CopyTemplate(templates->PreInitLoad(stageName));
  if (!m_kSceneRoot) {
    Log::Error("The hero asset object is null.resName:" + stageName);
    return false;
  }
  m_kSceneRoot->SetActive(true);
  PlaceIn(GameMain::Instance()->m_kUI3DRenderNode->Parent(), m_kSceneRoot->GetTransform(),
          {0, 25.05f, -71.4f});
  m_kHeroNode = m_kSceneRoot->GetTransform().Child("Hero");

  if (UT_PerformanceSettings::GetQualityConfig() == UT_Helper::LOW_QUALITY &&
      m_kDefaltModel.find("_Low") == std::string::npos)
    m_kDefaltModel += "_Low";
  m_kHeroGameObj = CopyTemplate(templates->PreInitLoadHero(m_kDefaltModel));
  // The stage is left in place here; as m_kHeroGameObj stays null, the next showing comes back to
  // this method and replaces it.
  if (!m_kHeroGameObj) {
    Log::Error("Hero object is null,Hero ResName:" + m_kDefaltModel);
    return false;
  }
  for (const Ref<engine::Renderer>& part : m_kHeroGameObj->GetAllBelow<engine::Renderer>(true))
    part->Owner()->SetLayer(static_cast<int>(LC_Helper::Layer::LY_UI_3DRENDER));
  if (const auto animator = m_kHeroGameObj->Get<RD_Visible_Animator>()) animator->Init();
  PlaceIn(m_kHeroNode, m_kHeroGameObj->GetTransform(), {});
  return true;
}

// The hero hangs below the stage and goes with it, so its reference is just cleared. That null is
// what makes ShowOrHide build again.
void Pv_SceneLoaderBackGround::Release() {
  if (m_kLogoGroup) engine::Destroy(m_kLogoGroup->Owner());
  if (m_kSceneRoot) engine::Destroy(m_kSceneRoot);
  m_kLogoGroup = nullptr;
  m_kSceneRoot = m_kHeroGameObj = nullptr;
}

void Pv_SceneLoaderBackGround::Dissolve(float duration) {
  if (!m_kLogoGroup) return;
  m_kRawImage->Owner()->SetActive(true);
  m_kLogoGroup->SetAlpha(1);
  // InQuad starts slowly: halfway through the duration a quarter of the fade is done, and the
  // alpha is 0.75.
  engine::Tweens::Fade(m_kLogoGroup.Get(), 0, duration)
      .SetEase(engine::Ease::InQuad)
      .OnCompleted({this, [this] {
                      engine::Destroy(m_kLogoGroup->Owner());
                      // Later calls of Dissolve return at once, and ShowOrHide now switches bloom
                      // on by itself.
                      m_kLogoGroup = nullptr;
                      GameMain::Instance()->SetBloomOptimizedVisible(0, 0);
                    }});
}

void Describe(engine::Class<Pv_SceneLoaderBackGround>& type) {
  using T = Pv_SceneLoaderBackGround;
  // m_kRawImage is used without a null check when showing, so it has to be assigned; m_kRoot and
  // m_kLogoGroup may be left empty.
  type.Base<engine::Behaviour>()
      .StaticProperty<&T::Instance>()
      .Field<&T::m_kRoot>()
      .Field<&T::m_kRawImage>()
      .Field<&T::m_kLogoGroup>()
      .Method<&T::ShowOrHide>()
      .Method<&T::Dissolve>()
      .Method<&T::Release>();
}
