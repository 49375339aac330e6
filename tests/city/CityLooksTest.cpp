#include "city/CitySceneFixture.h"
#include "city/buildings/RD_Building_Base.h"
#include "city/scene/ColorManager.h"
#include "engine/animation/Animator.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/MeshRenderer.h"
#include "render/animation/RD_Visible_Animator.h"
#include "render/effects/RD_Gfx.h"

namespace {

using engine::SceneObject;
using enum RD_Building_Base::BuildingState;
using enum UT_PrefabPoolManager::PrefabType;
using CityLooksTest = CitySceneFixture;

TEST_F(CityLooksTest, AModelShowsTheEffectsOfItsState) {
  Template(PT_GFX, "Smoke").Add<RD_Gfx>();
  auto& model = SceneObject::New("model").Add<RD_Building_Base>();
  model.m_kAttackGfxList = {{1, {}}, {1, {{"Missing"}, {"Smoke"}}}, {1, {{"Smoke"}}}, {3, {}}};
  model.Init();
  model.SwitchState(BS_WORK);
  model.SwitchState(BS_WORK);
  EXPECT_EQ(InUse(PT_GFX, "Smoke"), 1u);
  model.SwitchState(BS_STANDBY);
  EXPECT_EQ(InUse(PT_GFX, "Smoke"), 0u);
  EXPECT_TRUE(model.ContainStateGfxConfig(BS_STANDBY));
  EXPECT_FALSE(model.ContainStateGfxConfig(BS_CURE));
}

TEST_F(CityLooksTest, AModelTakesTheEffectsOfItsAnimationsWithIt) {
  Template(PT_GFX, "Smoke").Add<RD_Gfx>();
  const auto work = std::make_shared<RD_Animation_AnimatorState>();
  work->m_eAnimationName = AnimationName::Building_Work;
  work->m_kGfxEventList.resize(1);
  work->m_kGfxEventList[0].emplace().m_kAttachedConfig = {.m_kGfxResName = "Smoke", .m_bLoop = true};

  SceneObject& model = SceneObject::New("model");
  model.Add<engine::Animator>();
  auto& render = model.Add<RD_Building_Base>();
  render.m_kVisibleAnimator = &model.Add<RD_Visible_Animator>();
  render.m_kVisibleAnimator->SetAnimationList({work});
  render.Init();
  render.PlayAnimation(AnimationName::Building_Work, false, true);
  EXPECT_EQ(InUse(PT_GFX, "Smoke"), 1u);
  render.UnInit();
  EXPECT_EQ(InUse(PT_GFX, "Smoke"), 0u);
}

TEST_F(CityLooksTest, WorkIsShownAboveLowQuality) {
  Template(PT_GFX, "Smoke").Add<RD_Gfx>();
  game.m_kUI3DBackGround = &SceneObject::New("behind models");
  game.m_kUI3DRenderCamera = camera;
  const Building camp = city->FindBuilding(2);
  for (const auto& [quality, effects] :
       {std::pair{UT_Helper::HIGH_QUALITY, 1u}, {UT_Helper::LOW_QUALITY, 0u}}) {
    UT_PerformanceSettings::Instance()->ChangeQualitySetting(quality);
    if (!camp->GetMeshObject()->Get<RD_Building_Base>())
      camp->GetMeshObject()->Add<RD_Building_Base>().m_kAttackGfxList = {{1, {{"Smoke"}}}};
    camp->LoadModel();
    LoadModels();
    camp->SetIsInWorking(true);
    EXPECT_EQ(InUse(PT_GFX, "Smoke"), effects) << quality;
  }
}

TEST_F(CityLooksTest, ATintIsUndoneToTheFirstColours) {
  const auto shared = engine::MakeAsset<engine::Material>("Unlit");
  shared->SetMainColor(ColorManager::Brown);
  SceneObject& house = SceneObject::New("house");
  auto& roof = SceneObject::New("roof", &house.GetTransform()).Add<engine::MeshRenderer>();
  roof.SetSharedMaterial(shared);

  ColorManager& colors = *ColorManager::GetIns();
  colors.ChangeColor(&house, ColorManager::Orange);
  colors.ChangeColor(&house, ColorManager::Yellow2);
  EXPECT_EQ(roof.SharedMaterial()->MainColor(), ColorManager::Yellow2);
  EXPECT_EQ(shared->MainColor(), ColorManager::Brown);
  colors.RevertColor(&house);
  EXPECT_EQ(roof.SharedMaterial()->MainColor(), ColorManager::Brown);

  colors.UnregeisterColor(&house);
  colors.ChangeColor(&house, ColorManager::Orange);
  colors.RevertColor(&house);
  EXPECT_EQ(roof.SharedMaterial()->MainColor(), ColorManager::Orange);
}

}  // namespace
