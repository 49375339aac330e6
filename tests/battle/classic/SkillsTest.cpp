#include "battle/classic/ClassicFixture.h"
#include "battle/classic/camera/Rts_CameraColor.h"
#include "battle/classic/scenes/LC_BattleManager.h"
#include "battle/classic/scenes/LC_BattleRecordReplay.h"
#include "battle/classic/skills/BattleSkills.h"
#include "battle/classic/skills/Rts_CharacterSkill.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/ScreenEffects.h"
#include "engine/input/Input.h"
#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"
#include "protocol/Mail.h"

namespace {

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;
using testing::ElementsAre;
using testing::IsEmpty;

struct SkillsTest : ClassicFixture {
  SkillsTest() {
    for (const char* name : {"Shot", "Blast"})
      Offer(PrefabType::PT_GFX_RTS, name, R"({"components": [{"$class": "RD_Gfx", "m_fTotalLiftTime": 1}]})");
  }

  Ref<LC_BattleSkill_Base> New(const std::string& kind, const Vector3& position = {}) {
    Offer(PrefabType::PT_GFX_RTS, kind, R"({"components": [{"$class": "RD_Gfx", "m_fTotalLiftTime": 4},
      {"$class": "LC_BattleSkill_)" + kind + R"(", "m_SkillSpeed": [10, 10, 0], "m_fSkillCD": 9,
       "m_EffectScale": [[3, 3, 3]], "fireEffectName": "Shot", "hitEffectName": "Blast"}]})");
    const auto skill = pools.Alloc<SceneObject>(PrefabType::PT_GFX_RTS, kind)->Get<LC_BattleSkill_Base>();
    skill->InitSkill(std::atoi(kind.c_str()), position, {}, false);
    return skill;
  }
  template <class Kind = LC_BattleSkill_Base>
  Kind& Cast(const std::string& kind, const Vector3& position = {}) {
    const Ref<LC_BattleSkill_Base> skill = New(kind, position);
    LC_RTSBattleManager::Instance()->AddSkill(skill);
    return dynamic_cast<Kind&>(*skill);
  }
  // Where the copies are that haven't been given back.
  std::vector<Vector3> InUse(const std::string& name) {
    std::vector<Vector3> places;
    for (const auto& entry : pools.FindPool(PrefabType::PT_GFX_RTS, name)->m_kActiveInstanceList)
      places.push_back(dynamic_cast<SceneObject&>(*entry.m_kInstance).GetTransform().Position());
    return places;
  }
};

TEST_F(SkillsTest, EveryKindShowsItsHitsAndGivesItsObjectBackOnce) {
  LC_RTSBattleManager& battle = Begin({}, {{tank, 1}});
  const std::tuple<std::string, bool, bool> kinds[] = {
      // whether it ends by itself, and whether a hit is seen
      {"10001", true, true},     {"1002001", true, true},    {"1003001", false, true},
      {"1004001", true, true},   {"1005001", true, true},    {"1006001", true, true},
      {"1008001", false, false}, {"1011001", true, true},    {"1012001", true, true},
      {"1015001", true, true},   {"Continuous", true, true}, {"FullScreen", true, true},
      {"1013001", false, true}};
  for (const auto& [kind, ends, showsHits] : kinds) {
    LC_BattleSkill_Base& skill = Cast(kind, {0, 0, 20});
    skill.OnHit(Red(0).mModelList[0]);
    bool hasShownHit = false;
    for (int frame = 0; frame < 105; ++frame) {
      Pass(0.05f);
      hasShownHit |= std::ranges::count(InUse("Blast"), Vector3(0, 0, 30)) > 0;
    }
    EXPECT_EQ(hasShownHit, showsHits) << kind;
    EXPECT_EQ(InUse(kind).empty(), ends) << kind;
    battle.RePlay();
    EXPECT_THAT(InUse(kind), IsEmpty()) << kind;
    EXPECT_THAT(InUse("Blast"), IsEmpty()) << kind;

    pools.Alloc(PrefabType::PT_GFX_RTS, kind);
    skill.OnEndFire();
    EXPECT_EQ(InUse(kind).size(), 1u) << kind << " took it from its next user";
  }
}

TEST_F(SkillsTest, FiresItsRoundsAndLastsAsLongAsItsEffect) {
  Begin({}, {{tank, 1}});
  LC_BattleSkill_Base& skill = Cast("1002001", {0, 0, 30});
  Pass(1.5f);
  EXPECT_THAT(PlaceOf(&skill), IsNear({0, 0, 15}));
  EXPECT_THAT(skill.GetTransform().LocalScale(), IsNear(Vector3::One() * 1.5f));
  skill.m_LastRound = 2;
  Pass(8.5f);
  EXPECT_EQ(skill.m_LastRound, 1);
  EXPECT_FALSE(skill.IsEnd());
  Pass(1);
  EXPECT_TRUE(skill.IsEnd());
}

TEST_F(SkillsTest, SendsAVolley) {
  Begin({}, {{tank, 1}});
  auto& skill = Cast<LC_BattleSkill_1003001>("1003001");
  EXPECT_THAT(PlaceOf(&skill), IsNear({0, 10, -30}));
  skill.AllocGfx({0, 10, 10});
  Pass(3.9f);
  EXPECT_THAT(InUse("Blast"), IsEmpty());
  Pass(6);
  EXPECT_THAT(InUse("Blast"), ElementsAre(IsNear({0, 10, 10})));
  Pass(0.3f);
  for (const char* name : {"1003001", "Shot", "Blast"}) EXPECT_THAT(InUse(name), IsEmpty()) << name;
}

TEST_F(SkillsTest, LaysAGrid) {
  LC_RTSBattleManager& battle = Begin({}, {{tank, 1}});
  Cast<LC_BattleSkill_1006001>("1006001").CreateSquareEffect(3002, "Blast", {});
  EXPECT_THAT(InUse("1006001"), ElementsAre(Vector3(-7.5f, 0, -5)));
  EXPECT_THAT(InUse("Blast"), ElementsAre(Vector3(-2.5f, 0, -5), Vector3(2.5f, 0, -5), Vector3(-7.5f, 0, 0),
                                          Vector3(-2.5f, 0, 0), Vector3(2.5f, 0, 0)));
  battle.RePlay();
  EXPECT_THAT(InUse("Blast"), IsEmpty());
}

TEST_F(SkillsTest, LetsBulletsJumpOverTheEnemy) {
  Begin({}, {{tank, 1}});
  auto& skill = Cast<LC_BattleSkill_1008001>("1008001");
  skill.m_SkillSpeed = {50, 50, 0};
  for (const int bullet : {0, 1}) skill.FireBullet(&Make("{}").GetTransform(), bullet);
  ASSERT_TRUE(PassUntil([&] { return InUse("Blast").size() == 2; }));
  EXPECT_THAT(InUse("Blast"),
              testing::UnorderedElementsAre(IsNear({1.5f, 25, 30}), IsNear({-39, 25, -10.5f}, 14)));
  Pass(2.1f);
  EXPECT_THAT(InUse("Blast"), IsEmpty());
}

TEST_F(SkillsTest, ScattersHitsUntilItHasArrived) {
  Begin({}, {{tank, 1}});
  LC_BattleSkill_Base& skill = Cast("1013001", {9, 0, 0});
  Pass(1.4f);
  EXPECT_THAT(InUse("Blast"), testing::Contains(Vector3(0, 0.5f, 0)));
  skill.GetTransform().SetPosition({9, 0, 0});
  Pass(0.05f);
  EXPECT_THAT(InUse("1013001"), IsEmpty());
}

TEST_F(SkillsTest, RunInAReplayByTheirSkillIds) {
  mails->m_kMailData.Set(5, std::make_shared<Protocol::ST_MailData_PB>());
  LC_BattleRecordReplay& replay = *BeginReplay().Get<LC_BattleRecordReplay>();
  const auto first = New("1004001"), second = New("1008001");
  replay.AddSkill(first);
  replay.AddSkill(second);
  EXPECT_EQ(replay.FindSkill(1008001)->ID(), 101);
  Pass(4.1f);
  EXPECT_FALSE(replay.FindSkill(1004001));
  replay.End();
  EXPECT_THAT(InUse("1008001"), IsEmpty());
}

TEST_F(SkillsTest, TheButtonCoolsDownAndDimsTheScene) {
  LC_RTSBattleManager& battle = Begin({{tank, 1}}, {{tank, 1}});
  const auto& effects = battle.RTSCamera->Owner()->Add<engine::ScreenEffects>();
  Rts_CameraColor& color = battle.RTSCamera->Owner()->Add<Rts_CameraColor>();
  Rts_CharacterSkill& button =
      *Make(R"({"rect": {}, "components": [{"$class": "Image"}, {"$class": "Rts_CharacterSkill",
    "cdTime": {"$ref": "Time"}}], "children": [{"name": "Time", "components": [{"$class": "Text"}]}]})")
           .Get<Rts_CharacterSkill>();
  button.skillCdTime = button.skillCdAllTime = 4;
  Pass(1);
  Order(Blue(0), FireCommand(&Red(0), 1));
  battle.Play(1);
  Pass(1.5f);
  EXPECT_EQ(button.cdTime->Content(), "2");
  EXPECT_NEAR(button.cdMask->FillAmount(), 2.5f / 4, 1e-3f);

  button.selectedUnits = Red(0).mModelList;
  color.SetObjectHighLightState(button.selectedUnits[0]->Owner(), true);
  button.GetTransform().SetLocalPosition({0, 30, 0});
  button.UpdateState();
  EXPECT_FLOAT_EQ(effects.ColorFilter().r, 0.7f);
  EXPECT_EQ(Red(0).mModelList[0]->Owner()->Layer(), 0);
  LC_RTSBattleManager::EnableRtsCamera(true);
  EXPECT_FALSE(effects.UsesColorFilter());

  engine::Input input;
  const engine::Vector2 middle = engine::Screen::Current().Size() / 2;
  input.Move(middle);
  Pass(0.05f);
  button.worldCamera = battle.RTSCamera;
  battle.RTSCamera->GetTransform().SetPosition({0, 10, 0});
  EXPECT_EQ(button.ScreenPointToWorldPoint(middle, 0), Vector3()) << "the ray is level";
  battle.RTSCamera->GetTransform().SetAngles({45, 0, 0});
  EXPECT_THAT(button.ScreenPointToWorldPoint(middle, 2), IsNear({0, 2, 8}));
}

}  // namespace
