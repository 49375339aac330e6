#include "engine/effects/EffectPool.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "render/effects/EffectStage.h"
#include "render/effects/Gfx_Beam.h"
#include "render/effects/LineUpdate.h"

namespace {

using engine::Ref;
using engine::SceneObject;
using engine::Scenes;
using engine::Vector3;
using testing::ElementsAre;

struct EffectBehavioursTest : EffectStage {
  // Its front lies that far ahead.
  SceneObject& Wall(float distance) {
    SceneObject& wall = SceneObject::New("Wall");
    wall.Add<engine::BoxCollider>();
    wall.GetTransform().SetPosition({0, 0, distance + 0.5f});
    return wall;
  }
  Ref<SceneObject> Spawn(const std::string& name) { return pool.Spawn(*bundle->Load<SceneObject>(name), {}); }
  static std::string Beam(const std::string& kind) {
    return R"({"children": [{"name": "Impact"}], "components": [
      {"$class": "LineRenderer", "Materials": [{"$asset": "Glow"}]}, {"$class": ")" +
           kind + R"(", "layerMask": 1,
       "MaxBeamLength": 20, "beamScale": 5, "FrameStep": 0.125, "rayImpact": {"$ref": "Impact"}}]})";
  }

  engine::EffectPool& pool = SceneObject::New("pool").Add<engine::EffectPool>();
};

TEST_F(EffectBehavioursTest, BeamsReachTheFirstThingInTheirWay) {
  Install({{"Beam", Beam("Gfx_Beam")}, {"Arc", Beam("Gfx_Beam_Parabolic")}});
  const Ref<SceneObject> beam = Spawn("Beam"), arc = Spawn("Arc");
  Run(0.1f);
  EXPECT_EQ(beam->Get<engine::LineRenderer>()->SharedMaterial()->TextureScale(), engine::Vector2({10, 1}));
  EXPECT_THAT(beam->GetTransform().Child("Impact")->Position(), IsNear({0, 0, 20}));

  auto& body = Wall(8).Add<engine::RigidBody>();
  body.gravity = 0;
  Run(0.1f);
  EXPECT_THAT(beam->GetTransform().Child("Impact")->Position(), IsNear({0, 0, 7.5f}));
  EXPECT_THAT(arc->Get<engine::LineRenderer>()->Points(),
              ElementsAre(Vector3(), IsNear({0, 0.08f, 0}), IsNear({0, 0, 8})));
  beam->Get<Gfx_Beam>()->ApplyForce(10);
  Run(0.1f);
  EXPECT_THAT(body.GetTransform().Position(), IsNear({0, 0, 9.5f}));
  EXPECT_THAT(log, testing::IsEmpty());
}

TEST_F(EffectBehavioursTest, BeamsCycleTheirFramesWhileTheyAreOut) {
  Install({{"Beam", Beam("Gfx_Beam")}});
  const Ref<SceneObject> beam = Spawn("Beam");
  std::vector<engine::Held<engine::Texture>> frames;
  for (const int width : {1, 2, 3}) frames.push_back(engine::MakeAsset<engine::Texture>(width, 1));
  engine::classOf<Gfx_Beam>->FindField("BeamFrames")->write(beam->Get<Gfx_Beam>().Get(), engine::ToValue(frames));
  beam->Send("OnSpawned");
  std::vector<int> shown;
  for (int i = 0; i < 6; ++i) {
    shown.push_back(beam->Get<engine::LineRenderer>()->SharedMaterial()->MainTexture()->Width());
    if (i == 4) pool.Despawn(*beam);
    Run(0.125f);
  }
  EXPECT_THAT(shown, ElementsAre(1, 2, 3, 1, 2, 2));
}

TEST_F(EffectBehavioursTest, ProjectilesLeaveOneImpactOrExpire) {
  Install({{"Blast", R"({"components": [{"$class": "RD_Gfx"}]})"},
           {"Shell", R"({"components": [{"$class": "Gfx_Projectile", "layerMask": 1, "lifeTime": 0.5,
              "DelayDespawn": true, "despawnDelay": 1, "m_kHitEffect": {"$asset": "Blast"}}]})"}});
  const Ref<SceneObject> stray = Spawn("Shell");
  Run(0.02f);
  EXPECT_THAT(stray->GetTransform().Position(), IsNear({0, 0, 6}));
  Run(0.1f, 7);
  EXPECT_FALSE(stray);

  Wall(17);
  const Ref<SceneObject> shell = Spawn("Shell");
  Run(0.02f, 45);
  EXPECT_THAT(shell->GetTransform().Position(), IsNear({0, 0, 12}));
  Run(0.02f, 10);
  EXPECT_FALSE(shell);
  const auto blasts = Scenes::FindAll<RD_Gfx>();
  ASSERT_EQ(blasts.size(), 1u);
  EXPECT_THAT(blasts[0]->GetTransform().Position(), IsNear({0, 0, 16.8f}));
}

TEST_F(EffectBehavioursTest, ScattersPooledEffectsAndGivesThemBack) {
  Install({{"Puff", R"({"components": [{"$class": "RD_Gfx", "m_fTotalLiftTime": 1.5}]})"},
           {"Chimney", R"({"components": [{"$class": "Gfx_AttachPrefab", "m_kPrefabName": "Puff",
              "m_fDelayTime": 0.5, "m_nRepeatCount": 3, "m_fRepeatRandomTime": [0.5, 0.5]}]})"}});
  Copy("Chimney");
  Run(0.05f, 5);
  std::vector<size_t> counts;
  for (int i = 0; i < 7; ++i, Run(0.05f, 10)) counts.push_back(Scenes::FindAll<RD_Gfx>().size());
  EXPECT_THAT(counts, ElementsAre(0, 1, 2, 3, 2, 1, 0));
}

TEST_F(EffectBehavioursTest, StartsDelaysAndEndsByItself) {
  Install({{"Late", R"({"components": [{"$class": "FxDelay"}, {"$class": "DestroyInTime", "DTime": 1}],
              "children": [{"name": "Flame", "components": [{"$class": "RD_Gfx"},
                {"$class": "GFX_Starter", "m_kSceneGfxSet": [{"$ref": "Flame"}]}]}]})"},
           {"Flash", R"({"components": [{"$class": "Effect_AutoDestory", "m_fLifeTime": 0.4}]})"}});
  const Ref<SceneObject> late = &Copy("Late"), flash = &Copy("Flash");
  const Ref<RD_Gfx> flame = late->GetBelow<RD_Gfx>(true);
  Run(0.1f, 3);
  EXPECT_FALSE(flame->Owner()->ActiveSelf());
  EXPECT_TRUE(flash);
  Run(0.1f, 4);
  EXPECT_TRUE(flame->Owner()->ActiveSelf() && flame->IsGfxPlaying());
  EXPECT_TRUE(effects.FindGfxAttachedData(flame->m_iGfxHandler));
  EXPECT_FALSE(flash);
  Run(0.1f, 6);
  EXPECT_FALSE(late);
  EXPECT_THAT(log, testing::IsEmpty());
}

TEST_F(EffectBehavioursTest, DrawsALineBehindItsObject) {
  SceneObject& object = SceneObject::New("Tracer");
  auto& update = object.Add<LineUpdate>();
  update.line = &object.Add<engine::LineRenderer>();
  object.GetTransform().SetPosition({1, 0, 0});
  update.SetStartPos();
  object.GetTransform().SetPosition({5, 0, 0});
  Run(0.1f);
  EXPECT_THAT(update.line->Points(), ElementsAre(Vector3(1, 0, 0), Vector3(5, 0, 0)));
}

}  // namespace
