#include "app/devtools/EffectsShowcase.h"

#include "app/GameMain.h"
#include "engine/core/Class.h"
#include "launcher/bundles/AssetBundleManager.h"
#include "render/effects/RD_GfxLayer_DynamicPatch.h"
#include "render/units/RD_SpriteManager.h"
#include "util/LC_Helper.h"

using engine::Ref;
using engine::SceneObject;

static constexpr const char* spriteBundle = "allsprite.bd";  // else only open on the world map
static constexpr int32_t tank = 3101001, walker = 3103001;
static constexpr int32_t modelLayer = 11;

void EffectsShowcase::OnEnabled() {
  AssetBundleManager::Instance()->LoadAssetBundle(spriteBundle, false);
  GameMain::Instance()->SetBloomOptimizedVisible(0, 0);  // switches the camera for models on
  RunTask(Run());
}

void EffectsShowcase::OnDisabled() {
  for (const Ref<Rts_AnimationBase>& figure :
       {std::exchange(m_kSprite, nullptr), std::exchange(m_kFigure, nullptr)})
    if (figure) figure->RemoveFromScene();
  if (const auto game = GameMain::Instance()) game->SetBloomOptimizedInvisible();
  if (const auto bundles = AssetBundleManager::Instance()) bundles->UnloadAssetBundle(spriteBundle, false);
}

void EffectsShowcase::OnLateStep() {
  LC_Helper::SetGameObjectLayer(Owner(), modelLayer, true);
}

engine::Task EffectsShowcase::Run() {
  while (!AssetBundleManager::Instance()->GetLoadedAssetBundle(spriteBundle)) co_await engine::NextFrame();
  co_await engine::NextFrame();
  GetTransform().SetLocalRotation({});
  const auto stand = [](int32_t unit, bool asModel, engine::Transform* spot) {
    const Ref<Rts_AnimationBase> figure =
        RD_SpriteManager::Instance()->CreateSprite(unit, SpriteColor::blue, asModel);
    figure->Init(unit, SpriteColor::blue, SpriteAnimation::run, 0, 1, 0);
    figure->GetTransform().SetParent(spot, false);
    figure->GetTransform().SetLocalPosition({});
    figure->SetRotation();
    return figure;
  };
  const auto number = Owner()->GetBelow<RD_GfxLayer_DynamicPatch>();
  number->SetExtParam(27450, 10, 0);
  number->Active({});
  m_kSprite = stand(tank, false, m_kSpriteSpot);
  m_kFigure = stand(walker, true, m_kFigureSpot);
  m_kFigure->Play(0, SpriteAnimation::run, WrapMode::Loop);

  for (int32_t angle = 0;; angle = (angle + 45) % 360) {
    m_kSprite->Play(angle, SpriteAnimation::run, WrapMode::Loop);
    if (angle % 180 == 0) {
      SceneObject::Copy(*m_kShell, m_kMuzzle).Send("OnSpawned");
    }
    co_await engine::Seconds(0.4f);
  }
}

void Describe(engine::Class<EffectsShowcase>& type) {
  using T = EffectsShowcase;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kSpriteSpot>()
      .Field<&T::m_kFigureSpot>()
      .Field<&T::m_kMuzzle>()
      .Field<&T::m_kShell>();
}
