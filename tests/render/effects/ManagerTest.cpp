#include "app/devtools/Verify_Helper.h"
#include "engine/core/Convert.h"
#include "engine/timeline/Sequence.h"
#include "engine/ui/Canvas.h"
#include "render/effects/EffectStage.h"
#include "render/effects/RD_GfxLayer_Mesh.h"
#include "ui/helpers/UI_Helper.h"

namespace {

using engine::Ref;
using engine::SceneObject;
constexpr auto PT_GFX = RD_GfxManager::PrefabType::PT_GFX;

struct EffectManagerTest : EffectStage {
  EffectManagerTest() {
    Install(
        {{"Spark", EffectOf(R"({"$class": "RD_GfxLayerBase"})")},
         {"Scene", R"({"components": [{"$class": "Sequence"}], "children": [{"name": "Stage", "components": [
                {"$class": "SequenceTrack", "Actor": {"$ref": "Stage"}},
                {"$class": "FPlayGfxEvent", "Length": 1},
                {"$class": "FPlayGfxEvent", "Length": 1, "_prefabName": "Spark", "_pos": [1, 2, 3]}]}]})"},
         {"Sign", R"({"components": [{"$class": "RD_Gfx"}], "children": [
    {"name": "Back", "components": [{"$class": "RD_GfxLayer_Mesh", "m_iOrderInLayer": 1}]},
    {"name": "Front", "components": [{"$class": "RD_GfxLayer_Mesh", "m_iOrderInLayer": 2}]},
    {"name": "Number", "transform": {"LocalPosition": [0, 2, 0], "LocalScale": [3, 3, 3]},
     "components": [{"$class": "RD_GfxLayer_DynamicPatch"}]}]})"}});
  }
  static float PhaseOf(RD_Gfx* gfx) { return gfx->AllGfxLayers()[0]->Phase(); }
};

TEST_F(EffectManagerTest, PlaysEffectsAtTheirSpeedUntilTheirTime) {
  SceneObject& hidden = SceneObject::New("hidden");
  hidden.SetActive(false);
  const int32_t id =
      UI_Helper::AttachGfx("Spark", &hidden.GetTransform(), {}, {1, 1, 1}, {}, true, 0.25f, 0, 2);
  EXPECT_GT(id, 0);
  const Ref<RD_Gfx> gfx = effects.FindGfxAttachedData(id)->m_kGfx;
  const Ref<SceneObject> extra = gfx->m_kTempParent = &hidden;
  Run(0.125f);
  EXPECT_FLOAT_EQ(PhaseOf(gfx), 0.25f);
  Run(0.015625f);
  EXPECT_FLOAT_EQ(PhaseOf(gfx), 0.25f) << "too soon for a tick";
  Run(0.109375f);
  EXPECT_FLOAT_EQ(PhaseOf(gfx), 0.5f) << "it is still played at its time";
  Run(0.04f);
  EXPECT_FALSE(effects.FindGfxAttachedData(id) || gfx->IsGfxPlaying() || extra);
  effects.UnRegisterActiveGfx(id);
  EXPECT_EQ(UI_Helper::AllocGFX("Spark", nullptr, 0, true), gfx);
  EXPECT_EQ(gfx->m_iGfxHandler, id + 1);
  EXPECT_THAT(log, testing::IsEmpty());
}

TEST_F(EffectManagerTest, LeavesUnpooledEffectsWhereTheyAreAndForgetsVanishedOnes) {
  const Ref<RD_Gfx> own = Copy("Spark").Get<RD_Gfx>();
  own->GetTransform().SetParent(&time.GetTransform());
  own->Init();
  own->Active(0, 0);
  own->RegisterSelf();
  const Ref<RD_Gfx> pooled = UI_Helper::AllocGFX("Spark", nullptr, 0, true);
  const int32_t id = pooled->m_iGfxHandler;
  effects.ClearAttackedGfxData();
  EXPECT_FALSE(own->IsGfxPlaying());
  EXPECT_EQ(own->GetTransform().Parent(), &time.GetTransform());
  EXPECT_TRUE(effects.FindGfxAttachedData(id));

  engine::DestroyNow(pooled->Owner());
  Run(0.1f);
  EXPECT_FALSE(effects.FindGfxAttachedData(id));
  const int32_t linked = effects.RegisterActiveGfx(own, false, 0, 1, std::vector<uint32_t>{7}, PT_GFX);
  EXPECT_THAT(effects.FindGfxAttachedData(linked)->m_kLinkLogicIDList, testing::ElementsAre(7));
}

TEST_F(EffectManagerTest, TakesEffectsOutOfTheirPoolAsTheyWereAuthored) {
  SceneObject& screen = SceneObject::NewRect("Screen");
  screen.Add<engine::Canvas>();
  for (const char* use : {"first", "second"}) {
    SCOPED_TRACE(use);
    const int32_t id =
        UI_Helper::AttachGfxInUI("Sign", &screen.GetTransform(), {}, {1, 1, 1}, {}, false, 0, true, 1);
    const SceneObject& sign = *effects.FindGfxAttachedData(id)->m_kGfx->Owner();
    const auto layers = sign.GetAllBelow<RD_GfxLayer_Mesh>();
    EXPECT_GT(layers.at(0)->m_iOrderInLayer, layers.at(1)->m_iOrderInLayer);
    const engine::Transform& number = *sign.GetTransform().Child("Number");
    EXPECT_EQ(number.LocalPosition(), engine::Vector3(0, 2, 0));
    EXPECT_EQ(number.LocalScale(), engine::Vector3(3, 3, 3));
    UI_Helper::UnAttachGfx(id);
  }
  const Ref<RD_Gfx> inWorld = UI_Helper::AllocGFX("Sign", nullptr, 0, true);
  EXPECT_EQ(inWorld->GetTransform().Child("Back")->Owner()->Layer(), 0) << "no longer that of screens";
}

TEST_F(EffectManagerTest, FollowsACutScene) {
  SceneObject& scene = Copy("Scene");
  const auto sequence = scene.Get<engine::Sequence>();
  sequence->Play();
  Run(0.1f, 2);
  const Ref<RD_Gfx> gfx = scene.GetBelow<RD_Gfx>();
  ASSERT_TRUE(gfx && gfx->IsGfxPlaying());
  EXPECT_THAT(gfx->GetTransform().LocalPosition(), IsNear({1, 2, 3}));
  EXPECT_EQ(gfx->AllGfxLayers()[0]->Owner()->Layer(), 5);
  sequence->Pause();
  EXPECT_FALSE(gfx->IsGfxPlaying());
  sequence->Resume();
  EXPECT_TRUE(gfx->IsGfxPlaying());
  Run(0.1f, 10);
  EXPECT_FALSE(scene.GetBelow<RD_Gfx>(true));
  EXPECT_THAT(log, testing::IsEmpty());
}

TEST_F(EffectManagerTest, CirclesTowardsATarget) {
  const Ref<RD_Gfx> gfx = Copy("Spark").Get<RD_Gfx>();
  EXPECT_THAT(gfx->CurvedMoveToTarget({4, 0, 0}, 90), IsNear({2, 0, 2}));
  EXPECT_THAT(gfx->SpiralMoveToTarget({4, 0, 0}, 180), IsNear({4, 0, 0}));
}

TEST_F(EffectManagerTest, CountsWhatAnEffectIsMadeOf) {
  const std::string patch =
      R"({"$class": "RD_GfxLayer_Mesh"}, {"$class": "MeshRenderer", "Materials": [{"$asset": "Stone"}]})";
  Install({{"Twins",
            EffectOf(patch, R"(, "children": [{"name": "Layer", "components": [)" + patch +
                                R"(]}, {"active": false, "components": [{"$class": "ParticleSystem"}]}])")}});
  SceneObject& root = Copy("Twins");
  root.Get<RD_Gfx>()->Init();
  root.GetBelow<engine::MeshRenderer>()->SharedMaterial()->SetMainTexture(
      engine::MakeAsset<engine::Texture>(8, 4));
  int textures, particles, meshes, triangles;
  std::vector<int> widths;
  EXPECT_EQ(
      Verify_Helper::GetDistinguishingMaterialCount(&root, textures, widths, particles, meshes, triangles),
      1);
  EXPECT_THAT((std::vector{textures, widths.at(0), particles, meshes, triangles}),
              testing::ElementsAre(1, 8, 1, 2, 4));
  const auto named = Verify_Helper::GetObjectsByName(&root, "Layer");
  ASSERT_EQ(named.size(), 2u);
  EXPECT_EQ(Verify_Helper::GetObjectsByName(named[0], "Layer").size(), 1u);

  const engine::Kind text[] = {engine::Kind::Text};
  EXPECT_TRUE(Verify_Helper::GetMethod(engine::classOf<SceneObject>, text, "GetObjectsByName"));
  EXPECT_FALSE(Verify_Helper::GetMethod(engine::classOf<SceneObject>, {}, "GetObjectsByName"));
  EXPECT_FALSE(Verify_Helper::GetMethod(engine::classOf<SceneObject>, {}, "GetTriangleCount"));
}

}  // namespace
