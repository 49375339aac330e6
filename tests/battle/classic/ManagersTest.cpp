#include "battle/classic/ClassicFixture.h"
#include "battle/classic/scenes/LC_BattleManager.h"
#include "battle/classic/units/UnitHealth.h"
#include "engine/ai/BehaviourTree.h"
#include "engine/animation/Animator.h"
#include "engine/core/Clock.h"
#include "net/NW_DataForm.h"
#include "net/NW_Task.h"
#include "protocol/GamePBSerializer.h"
#include "protocol/Mail.h"
#include "ui/core/UI_TipManager.h"

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;
using enum LC_RTSBattleManager::BattleState;

using StageBattleTest = ClassicFixture;

TEST_F(StageBattleTest, TakesItsArmyFromAScript) {
  const std::string start =
      R"(return LC_RTSBattleManager.StartBattle({7, "9"}, {units = {{unitid = "3101001", )";
  EXPECT_FALSE(Run(start + "unitnum = 60ULL}}}, 4711)").Flag());
  EXPECT_EQ(Run("return LC_RTSBattleManager.HeroID * 10 + LC_RTSBattleManager.DefenceHeroID").Integer(), 79);
  EXPECT_THROW(Run(start + "unitnum = -1}}}, 1001)"), engine::ScriptError);
  EXPECT_THAT(log, IsEmpty()) << "no scene was asked for";

  Changeable(LC_DBManager::Instance()->m_kCSVMapListConfig->GetEntryPtr(stage)).Scene = "";
  EXPECT_TRUE(Run(start + "unitnum = 60}}}, 1001)").Flag());
  EXPECT_THAT(TakeLog(), Contains("MapList关卡地图配置为空"));
}

TEST_F(StageBattleTest, EndsAtOnceWithoutOrders) {
  LC_RTSBattleManager& battle = Begin({{tank, 60}, {plane, 5}, {4711, 9}}, {{infantry, 20}, {trap, 10}});
  EXPECT_THAT(TakeCalls(), ElementsAre("ResetUIBarHP", "UpdateUIHP true 65", "UpdateUIHP false 20",
                                       "InitMonster 0 260 1001 80"));
  battle.ShowScene();
  EXPECT_EQ(Blue(0).mUnitList.size(), 1u) << "shown again, it isn't filled again";
  EXPECT_EQ(battle.GetBattleState(), BS_Begin);
  Run("LC_RTSBattleManager.Instance:Play(1)");
  Pass(0.15f);
  EXPECT_THAT(TakeCalls(), ElementsAre("AddLeft", "AddLeft", "AddRight"));
  EXPECT_TRUE(battle.BattleIsProcess());
  Pass(0.15f);
  EXPECT_THAT(TakeCalls(), ElementsAre("OnBattleEnd 0"));
}

TEST_F(StageBattleTest, EndsOnceAfterItWasBegunAnew) {
  LC_RTSBattleManager& battle = Begin({{tank, 60}}, {{tank, 60}});
  Order(Blue(0), FireCommand(&Red(0), 30));
  battle.Play(1);
  ASSERT_TRUE(PassUntil([&] {
    return std::ranges::any_of(Blue(0).mModelList, [](const auto& model) { return model->LastFireTime > 0; });
  }));
  EXPECT_EQ(battle.GetBattleState(), BS_Process);
  battle.RePlay();
  battle.Play(1);
  battle.Play(1);
  Pass(2);
  EXPECT_EQ(std::ranges::count(TakeCalls(), "OnBattleEnd 0"), 1);
}

TEST_F(StageBattleTest, HoldsItsShotsWhilePaused) {
  LC_RTSBattleManager& battle = Begin({{tank, 10}}, {{tank, 60}});
  LC_BattleUnitBase& shooter = *Blue(0).mModelList[0];
  Pass(1);
  ASSERT_TRUE(shooter.Attack(Red(0).mModelList[0], [&] { Red(0).OnHit(nullptr, 5); }, {}));
  battle.SetPause(true);
  Pass(3);
  EXPECT_EQ(Red(0).iCurrentUnitNum, 60);
  battle.SetPause(false);
  EXPECT_FALSE(shooter.Attack(Red(0).mModelList[0], {}, {})) << "its cooldown has waited, too";
  Pass(0.6f);
  EXPECT_EQ(Red(0).iCurrentUnitNum, 55);
}

TEST_F(StageBattleTest, LeavesForTheFormerScene) {
  Begin({{tank, 60}}, {{tank, 60}}).Play(2);
  Run("LC_RTSBattleManager.Instance:Exit(function() gone = LC_RTSBattleManager.Instance == nil end)");
  EXPECT_EQ(engine::Clock::Scale(), 1);
  EXPECT_EQ(scenes.GetCurrentShowSceneType(), SceneType::ST_MAIN_CITY);
  Pass(1);
  EXPECT_TRUE(Run("return gone").Flag());
  EXPECT_THAT(TakeCalls(), Not(Contains("OnBattleEnd 0")));
  std::erase(log, "UT_ReportManagerImpl.Instance = null");
  std::erase(log, "m_kAS_UserInfo = null");
}

TEST_F(StageBattleTest, AnswersScriptsAndTellsBothForces) {
  LC_RTSBattleManager& battle = Begin({{tank, 10}}, {{tank, 10}, {mecha, 10}});
  UnitRow(tank).AttackOrder = "2|3|1";
  EXPECT_EQ(battle.GetTargetInOrder(&Blue(0), false), &Red(2));
  EXPECT_FALSE(battle.GetTargetInOrder(&Blue(1), false));
  EXPECT_EQ(Run("return LC_RTSBattleManager.Instance:GetAllUnit(false)[1]").ObjectOrNone(),
            Red(2).mModelList[0]);

  TakeCalls();
  battle.UpdateCurrentBattleForce(SpriteColor::blue, -100);
  battle.UpdateUIBarHP(SpriteColor::red, 0);
  battle.StartHeroSkill(10001, {}, {});
  Pass(1);
  EXPECT_THAT(TakeCalls(), ElementsAre("UpdateBattleForceDelta 0 80", "OnUseSkill"));
  EXPECT_THAT(log, IsEmpty()) << "the skill waits for the screen";
  battle.bAnimation = false;
  Pass(0.05f);
  EXPECT_THAT(TakeLog(), ElementsAre("技能类型错误, 未找到对应的类型 ,SkillID:10001"));
}

TEST_F(StageBattleTest, ShakesItsCameraForTheLengthOfTheClip) {
  LC_RTSBattleManager& battle = Begin({}, {{tank, 1}});
  battle.CameraAnim =
      Make(R"({"components": [{"$class": "ClipPlayer", "AutoPlay": false, "Clips": [{"name": "Shake",
    "loops": true, "tracks": [{"property": "LocalPosition.x", "curve": [[0, 0], [1, 1]]}]}]}]})")
          .Get<engine::ClipPlayer>();
  Pass(0.1f);
  battle.PlayCameraAnimation("Shake");
  Pass(0.9f);
  EXPECT_TRUE(battle.CameraAnim->IsPlaying());
  Pass(0.2f);
  EXPECT_FALSE(battle.CameraAnim->IsPlaying());
}

struct MailReplayTest : ClassicFixture {
  MailReplayTest() {
    mail->monsterKillReport = std::make_shared<Protocol::ST_MonsterKill_PB>();
    mail->monsterKillReport->monsterid = 300001;
    mails->m_kMailData.Set(5, mail);
  }

  std::shared_ptr<Protocol::ST_MailData_PB> mail = std::make_shared<Protocol::ST_MailData_PB>();
};

TEST_F(MailReplayTest, HandsTheMailToItsScreen) {
  LC_BattleManager& replay = BeginReplay();
  Run("function GetBattleReplayLuaTable(bytes) return #bytes end");
  replay.CreateGroup(Asset({{tank, 10}}), replay.attackGroup);
  Blue(0).CreateGroupAllUnit();
  replay.InitUIHeader();
  replay.UpdateCurrentBattleForce(SpriteColor::blue, -100);
  replay.ResetCurrentBattleForce(SpriteColor::red, 3);
  replay.OnShowSkillHeroIcon(true);
  EXPECT_THAT(TakeCalls(), ElementsAre("OnShow 6", "ResetUIBarHP", "UpdateUIHP true 10", "UpdateUIHP false 0",
                                       "InitMonster 0 40 300001 0", "UpdateBattleForceDelta -100 0",
                                       "ResetUISliderBaseData 0 3", "OnUseSkill true"));
  ClassicBattleScene::Units found;
  replay.GetUnitInCircle({0, 4, -30}, 4, true, found);
  EXPECT_EQ(found.size(), 1u) << "height counts here";

  NW_Task task;
  EXPECT_FALSE(replay._HandleBattleInfo(&task));
  EXPECT_THAT(TakeLog(), ElementsAre("战斗数据获取失败"));
  task.m_kResponseData->AddEntry("maildetail", GamePBSerializer::Encode(*mail));
  replay._HandleMailInfo(&task);
  EXPECT_NE(replay.m_kMailInfoPB, mail);
}

TEST_F(MailReplayTest, BringsTheTrapsDownWithTheWall) {
  UnitsFixture::root.Add<UI_TipManager>();
  LC_BattleManager& replay = BeginReplay();
  replay.CreateGroup(Asset({{trap, 10}}), replay.attackGroup);
  Red(4).CreateTrapModel();
  replay.HideCityWall();
  EXPECT_FALSE(Red(4).mModelList[0]->IsDead()) << "there is no wall";

  replay.mkCityWall = &Make(
      R"({"components": [{"$class": "Animator", "States": [{"name": "Whole"}, {"name": "Broke02"}]}]})");
  Offer(PrefabType::PT_GFX, "FX_rts_cqxs_yanwu", R"({"components": [{"$class": "RD_Gfx"}]})");
  replay.HideCityWall();
  EXPECT_EQ(replay.mkCityWall->Get<engine::Animator>()->State(), "Broke02");
  EXPECT_EQ(replay.mkCityWall->GetTransform().ChildCount(), 1);
  EXPECT_TRUE(Red(4).mModelList[0]->IsDead());
}

TEST_F(MailReplayTest, ChangesTheTactic) {
  using enum LC_BattleManager::BehaviorSelectionType;
  LC_BattleManager& replay = BeginReplay();
  auto &former = Make("{}").Add<engine::BehaviourTree>(), &next = Make("{}").Add<engine::BehaviourTree>();
  next.SetEnabled(false);
  replay.agentBehaviorTreeGroup = {{Attack, {&former}}, {Flank, {&next}}};
  replay.enemyHealth = {&Make("{}").Add<UnitHealth>()};
  replay.enemyHealth[0]->currentHealth = 3;
  replay.selectionType = Flank;
  replay.SelectionChanged();
  EXPECT_FALSE(former.Enabled() || next.Enabled());
  Pass(0.15f);
  EXPECT_TRUE(next.Enabled());
  EXPECT_EQ(replay.enemyHealth[0]->currentHealth, 100);
  EXPECT_EQ(LC_BattleManager::SplitCamelCase("shootAndRTSScoot2"), "Shoot And RTS Scoot 2");
}

}  // namespace
