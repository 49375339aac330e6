#include "engine/graphics/MeshRenderer.h"
#include "render/animation/RD_Animator.h"
#include "render/animation/RD_Rts_Animator.h"
#include "render/animation/RD_Visible_Animator.h"
#include "render/audio/AD_AudioChannel.h"
#include "render/effects/RD_Gfx.h"
#include "render/units/UnitsFixture.h"
#include "support/Hearing.h"

namespace {

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;
using testing::ElementsAre;
using testing::IsEmpty;
using enum AnimationName;

struct AnimationTest : UnitsFixture {
  AnimationTest() { Offer(PrefabType::PT_GFX, "Spark", R"({"components": [{"$class": "RD_Gfx"}]})"); }

  // Its attack lasts two seconds, and has these further fields.
  void MakeModel(const std::string& attack = R"("m_kGfxEventList": [])") {
    model = Make(R"({"components": [
      {"$class": "Animator", "States": [{"name": "rest", "length": 1}, {"name": "hit", "length": 2}]},
      {"$class": "RD_Visible_Animator", "m_kAnimationList_ActorState": [
        {"m_eAnimationName": "IDLE_1", "m_kStateName": "rest", "m_fAnimationLength": 0},
        {"m_eAnimationName": "ATTACK_1", "m_kStateName": "hit", "m_fAnimationLength": 2, )" +
                 attack + R"(}]}], "children": [{"name": "Hand", "layer": 7}]})")
                .Get<RD_Visible_Animator>();
    model->Init();
  }
  static std::string Effect(const std::string& timing, const std::string& config = R"("m_bLoop": false)") {
    return R"("m_kGfxEventList": [{)" + timing +
           R"(, "m_kAttachedConfig": {"m_kGfxResName": "Spark", "m_kDummyNodeName": "Hand", )" + config +
           "}}]";
  }
  // The result is the phase.
  float AttackAfter(float seconds, bool loops = false) {
    app.Step(seconds);
    model->PlayAnimation(ATTACK_1, false, loops);
    return model->GetCurrentAnimation()->GetPhase();
  }
  const RD_GfxManager::RD_GFXAttachedData& EffectOfAttack() const {
    const int32_t id = model->GetAnimationList()[1]->m_kGfxEventList[0]->m_iGfxID;
    return *RD_GfxManager::Instance()->FindGfxAttachedData(id);
  }
  static Ref<RD_Gfx> Spark() { return engine::Scenes::FindFirst<RD_Gfx>(); }

  Ref<RD_Visible_Animator> model;
};

TEST_F(AnimationTest, HoldsItsEndOrWrapsInTwoFrames) {
  MakeModel();
  const auto animator = model->Get<engine::Animator>();
  EXPECT_FALSE(IsAnimation(model->GetCurrentAnimaionName()));
  EXPECT_EQ(AttackAfter(3), 0);
  EXPECT_EQ(animator->State(), "hit");
  EXPECT_EQ(AttackAfter(0.5f), 0.25f);
  model->PlayAnimation(BORN, true);
  EXPECT_EQ(AttackAfter(0.5f), 0.5f) << "a name that it lacks changes nothing";
  EXPECT_EQ(AttackAfter(5), 1);

  EXPECT_EQ(AttackAfter(0.5f, true), 0);
  EXPECT_EQ(animator->Speed(), 0);
  EXPECT_EQ(AttackAfter(0.5f, true), 0);
  EXPECT_EQ(animator->Speed(), 1);
  EXPECT_EQ(AttackAfter(0.5f, true), 0.25f);

  const auto twin = SceneObject::Copy(*model->Owner()).Get<RD_Visible_Animator>();
  twin->Init();
  EXPECT_EQ(AttackAfter(0.5f), 0.5f) << "a copy has a timeline of its own";

  model->PlayAnimation(IDLE_1, false);
  model->UpdateRender();
  EXPECT_EQ(model->GetCurrentAnimation()->GetPhase(), 0) << "a length of 0 and no time gone by";
  app.Step(0.01f);
  model->UpdateRender();
  EXPECT_EQ(model->GetCurrentAnimation()->GetPhase(), 1);
  EXPECT_THAT(log, IsEmpty());
}

TEST_F(AnimationTest, FiresAnEffectInItsWindow) {
  const struct {
    const char *length, *loops;
    float step;
    bool isEnabled;
    std::optional<float> life;  // none: it doesn't fire
  } cases[] = {{"0.05", "false", 0.6f, true, {}}, {"0.05", "false", 0.52f, true, 2},
               {"0", "false", 1.5f, true, 2},     {"0.5", "false", 0.6f, true, 0.5f},
               {"0.5", "false", 0.4f, true, {}},  {"0.5", "true", 0.6f, true, 0},
               {"0.5", "false", 0.6f, false, {}}};
  for (const auto& each : cases) {
    SCOPED_TRACE(&each - cases);
    MakeModel(Effect(R"("m_fTriggerStartTime": 0.5, "m_fTriggerLength": )" + std::string(each.length),
                     R"("m_bLoop": )" + std::string(each.loops)));
    model->m_kAnimationPlayConfig->m_akGfxEnableArray = {each.isEnabled};
    AttackAfter(0);
    AttackAfter(each.step);
    ASSERT_EQ(bool(Spark()), each.life.has_value());
    if (each.life) {
      const float now = UT_TimeManager::Instance()->GetProcessTime();
      EXPECT_FLOAT_EQ(EffectOfAttack().m_fDestoryTime, *each.life > 0 ? now + *each.life : 0);
    }
    model->UnInit();
    EXPECT_FALSE(Spark());
  }
}

TEST_F(AnimationTest, KeepsALoopingEffectUntilTheAnimationChanges) {
  MakeModel(Effect(
      R"("m_kAnimationDataList_1D": [{"m_kDataName": "Transform|PosY", "m_k1DCurveData": [[0, 3], [1, 4]]},
                        {"m_kDataName": "PosX"}, {"m_kDataName": "Transform|Other"}])",
      R"("m_bLoop": true, "m_uiAttachMode": 1, "m_fPlaySpeed": 2)"));
  EXPECT_THAT(log, ElementsAre("AnimationData Have Error Name PosX"));
  for (int frame = 0; frame < 12; ++frame) AttackAfter(0.5f, true);
  model->GetTransform().SetPosition({5, 0, 0});
  EXPECT_EQ(Spark()->GetTransform().Position(), Vector3(5, 3, 0));
  EXPECT_EQ(Spark()->Owner()->Layer(), 7);
  model->m_kAnimationPlayConfig->m_fPlaySpeed = 3;
  model->UpdateRender();
  EXPECT_EQ(EffectOfAttack().m_fPlaySpeed, 6);
  model->PlayAnimation(IDLE_1, false);
  EXPECT_FALSE(Spark());
}

TEST_F(AnimationTest, LeavesAnUnboundEffectBehind) {
  MakeModel();
  model->GetTransform().SetPosition({1, 0, 0});
  EXPECT_EQ(model->AttachGfx({.m_kGfxResName = "Missing"}, nullptr), 0);
  const int32_t id = model->AttachGfx({.m_kGfxResName = "Spark", .m_kDummyNodeName = "Tail"}, nullptr);
  model->GetTransform().SetPosition({9, 0, 0});
  EXPECT_EQ(Spark()->GetTransform().Position(), Vector3(1, 0, 0));
  const Ref<engine::Transform> anchor = Spark()->GetTransform().Parent();
  RD_GfxManager::Instance()->UnRegisterActiveGfx(id);
  EXPECT_FALSE(anchor);
}

TEST_F(AnimationTest, PlaysASoundOnceInEachPass) {
  pools.AddPrefabPool(PrefabType::PT_AUDIO, "shot", false, {})->SetPrefabObject(Tone(60));
  AD_AudioManager& audio = *AD_AudioManager::Instance();
  audio.Init();
  const auto playing = [&] {
    return audio.GetChannelByType(AD_AudioManager::AudioChannelType::ACT_SFX)->Clips().size();
  };
  MakeModel(R"("m_kAudioEventList": [{"m_kAudioResName": "shot", "m_fTriggerStartTime": 0.25}])");
  AttackAfter(0);
  EXPECT_EQ(playing(), 0u);
  AttackAfter(1.5f);
  AttackAfter(0.25f);
  EXPECT_EQ(playing(), 1u) << "however long the step was";
  for (int frame = 0; frame < 3; ++frame) AttackAfter(0.5f, true);
  EXPECT_EQ(playing(), 2u);
}

TEST_F(AnimationTest, HandsItsCurvesToTheOwner) {
  MakeModel(
      R"("m_kAnimationDataList_1D": [{"m_kDataName": "Transform|PosZ", "m_k1DCurveData": [[0, 0], [1, 8]]},
    {"m_kDataName": "Transform|ScaleUniform", "m_k1DCurveData": [[0, 2], [1, 2]]},
    {"m_kDataName": "1DParameter|Lean", "m_k1DCurveData": [[0, 0], [1, 1]]}])");
  Vector3 moved;
  model->m_kAnimTranslateCallBack = [&](Vector3 position, float) { moved = position; };
  model->m_kAnimRotationCallBack = [](Vector3) { ADD_FAILURE() << "it has no such curve"; };
  model->m_fBaseScale = 3;
  AttackAfter(0);
  AttackAfter(1);
  const RD_Animation_AnimatorState& attack = *model->GetAnimationList()[1];
  attack._updateTranslateAnim();
  attack._updateRotationAnim();
  attack._updateScaleAnim();
  attack._updateStateParameterAnim();
  EXPECT_EQ(moved, Vector3(0, 0, 4));
  EXPECT_EQ(model->GetTransform().LocalScale(), Vector3(6, 6, 6));
  EXPECT_EQ(model->Get<engine::Animator>()->GetNumber("Lean"), 0.5f);
}

TEST_F(AnimationTest, SharesItsMaterialsWhileItHasNoTint) {
  MakeModel();
  const auto lit = engine::MakeAsset<engine::Material>("Lit"),
             flat = engine::MakeAsset<engine::Material>("Sky");
  std::vector<engine::MeshRenderer*> parts;
  for (engine::Material* material : {lit.Get(), lit.Get(), flat.Get()}) {
    parts.push_back(&SceneObject::New("part", &model->GetTransform()).Add<engine::MeshRenderer>());
    parts.back()->SetSharedMaterial(material);
  }
  model->Init();
  EXPECT_EQ(parts[0]->SharedMaterial(), lit.Get());
  model->SetAdditiveColor({1, 0, 0, 1});
  const Ref<engine::Material> copy = parts[0]->SharedMaterial();
  EXPECT_EQ(parts[1]->SharedMaterial(), copy.Get());
  EXPECT_EQ(parts[2]->SharedMaterial(), flat.Get());
  EXPECT_EQ(copy->GetColor("_AdditiveColor").r, 1);
  EXPECT_EQ(lit->GetColor("_AdditiveColor").r, 0);

  model->Init();
  EXPECT_FALSE(copy);
  EXPECT_EQ(parts[0]->SharedMaterial(), lit.Get());

  lit->SetColor("_AdditiveColor", {1, 0, 0, 1});
  lit->SetNumber("_Saturate", 0);
  model->Init();
  EXPECT_EQ(parts[0]->SharedMaterial()->GetColor("_AdditiveColor"), engine::Color::Black());
  EXPECT_EQ(parts[0]->SharedMaterial()->GetNumber("_Saturate"), 1);
}

TEST_F(AnimationTest, ServesScripts) {
  MakeModel();
  Scripts().Globals().Set("model", model);
  Scripts().RunText(R"(
    model.m_kBeginPlayAnimCallBack = function(name) begun = name end
    model.m_kAnimationPlayConfig.m_fPlaySpeed = 2
    model:PlayAnimation(AnimationName.ATTACK_1, false, true)
    assert(begun == AnimationName.ATTACK_1 and model:GetCurrentAnimation():GetPlaySpeed() == 2)
    assert(model:GetAnimation(begun).m_fAnimationLength == 2 and RD_ModelBase.ResourcesQuality.RQ_LOW_QUALITY)
    model:RemoveAnimation(begun))",
                    "test");
  EXPECT_THAT(log, ElementsAre("Don't Use This API in runtime"));
}

TEST_F(AnimationTest, TellsWhenAStateIsOver) {
  SceneObject& unit =
      Make(R"({"components": [{"$class": "Animator", "States": [{"name": "attack", "length": 1}]},
    {"$class": "RD_Rts_Animator", "m_kAnims": [{"stateName": "attack", "length": 1, "fireEvents": [{"time": 0.9}]}]}]})");
  const auto animator = unit.Get<RD_Rts_Animator>();
  for (const auto& [mode, passes] : {std::pair(WrapMode::Loop, 3), std::pair(WrapMode::Once, 1)}) {
    int completed = 0;
    animator->Play("attack", false, mode).OnComplete([&] { ++completed; });
    for (int frame = 0; frame < 6; ++frame) app.Step(0.5f);
    EXPECT_EQ(completed, passes);
    EXPECT_EQ(animator->m_kAnims[0].fireEvents[0].actived, mode == WrapMode::Once);
  }
}

TEST_F(AnimationTest, LetsAModelOnShowActEveryFiveSeconds) {
  const auto animator =
      Make(R"({"components": [{"$class": "Animator"}, {"$class": "RD_Animator"}]})").Get<engine::Animator>();
  animator->SetNumber("Speed", 7);
  app.Step(0);
  app.Step(5);
  EXPECT_EQ(animator->GetNumber("Speed"), 7);
  app.Step(0.5f);
  const int actions = animator->GetFlag("Attack") + animator->GetFlag("Show") + animator->GetFlag("Die") +
                      animator->GetFlag("Run");
  EXPECT_EQ(animator->GetNumber("Speed"), actions) << "it stands still, or does one thing";
}

}  // namespace
