// What is a scene object in a battle: heroes, their skills, the wall, cameras, and what developers use.
#include "battle/replay/camera/CameraController.h"
#include "battle/replay/camera/CameraController_Battle_1.h"
#include "battle/replay/camera/CameraController_Battle_2.h"
#include "battle/replay/clock/BattleDebug.h"
#include "battle/replay/clock/BattleSimulateTool.h"
#include "battle/replay/heroes/ECSBattleSkillManager.h"
#include "battle/replay/heroes/HeroHybridManager.h"
#include "battle/replay/records/UnitRecords.h"
#include "battle/replay/stage/BattleFixture.h"
#include "battle/replay/wall/WallController.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/ui/text/Text.h"

namespace {

using engine::SceneObject;
using engine::Vector3;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using enum UT_PrefabPoolManager::PrefabType;

using HeroTest = BattleFixture;

TEST_F(HeroTest, WalksUpAttacksOnlyWithACastAndFallsWithHisSide) {
  Settings().Group_MoveSpeed = 100;
  Settings().Move_Delay_Time = {};
  AddPool(PT_GFX_RTS, "FX_Skill_Barrage");
  const Report report = reports::Between({{0, 60}, {0, 60}}, {{{0, 50}, {0, 30}}, {{0, 50}, {0, 30}}});
  reports::AddCast(report, 1, true, reports::captainID, 0);
  report->defSimpleStartInfo->startHeroList = {reports::pilotID, 999};  // and one whom the table lacks
  ASSERT_TRUE(Begin(report));
  const auto clipOf = [](bool isAtk, int32_t id) {
    return HeroHybridManager::Instance()
        ->GetHeroFromList(isAtk, id)
        ->HeroRoot->GetBelow<engine::Animator>()
        ->State();
  };

  std::vector<std::string> clips{"Idle"};
  int32_t mostEffects = 0;
  while (!Flags().HasBattleOver) {
    Pass(0.05f);
    const std::string clip = clipOf(true, reports::captainID);
    if (clip != clips.back()) clips.push_back(clip);
    if (clip == "Attack") EXPECT_TRUE(ECSBattleSkillManager::Instance()->IsPlayHeroSeq);
    mostEffects = std::max(mostEffects, ECSBattleSkillManager::Instance()->Current_Effect_Num);
  }
  EXPECT_THAT(clips, testing::Contains("Attack").Times(1));
  EXPECT_EQ(clips.at(1), "Run");
  EXPECT_GT(mostEffects, 0);
  EXPECT_FALSE(ECSBattleSkillManager::Instance()->IsPlayHeroSeq);
  Pass(0.1f);
  EXPECT_EQ(clipOf(true, reports::captainID), "Idle");
  EXPECT_EQ(clipOf(false, reports::pilotID), "Dead");
}

TEST_F(HeroTest, StandsWhileHeCastsOnHisWay) {
  ASSERT_TRUE(Begin(reports::Siege()));
  HeroHybridController& hero = *HeroHybridManager::Instance()->GetHeroFromList(true, reports::captainID);
  const auto clip = [&] { return hero.HeroRoot->GetBelow<engine::Animator>()->State(); };
  Pass(0.1f);
  EXPECT_EQ(clip(), "Run");
  hero.PlayAction(State::State_Attack);
  Pass(0.05f);
  const Vector3 place = hero.HeroRoot->GetTransform().Position();
  Pass(0.8f);
  EXPECT_EQ(clip(), "Attack");
  EXPECT_EQ(hero.HeroRoot->GetTransform().Position(), place);
  Pass(0.2f);
  EXPECT_EQ(clip(), "Run");
}

TEST_F(HeroTest, DrawsTheEffectsOfEachKindOfSkill) {
  const Vector3 start(0, 0, -100), targets[] = {{0, 0, 100}, {40, 0, 100}};
  CF_HeroSkillEffects::DataEntry row{.Resources = "A|B",
                                     .Fightspeed = 100,
                                     .NumPerGroup = "1 2",
                                     .Size = "2 2|3 3",
                                     .Offset = "0 0 0",
                                     .HitOffset = "1 0 0|1 0 0",
                                     .Delay = "1 1|2 2",
                                     .MatrixRange = "1 2"};
  const auto draw = [&](ECSBattleSkillType type) {
    row.Type = static_cast<int32_t>(type);
    return DrawSkillEffects(row, start, targets);
  };
  const auto is = [](const char* name, Vector3 from, Vector3 to, float speed, float delay, float scale,
                     float end) {
    return testing::FieldsAre(name, from, to, speed, testing::FloatEq(delay), scale, testing::FloatEq(end));
  };
  const Vector3 impact(1, 0, 100), middle(21, 0, 100);
  using enum ECSBattleSkillType;
  EXPECT_THAT(draw(Base), ElementsAre(is("A", impact, impact, 0, 1.1f, 2, 5)));
  EXPECT_THAT(draw(Bullet), ElementsAre(is("A", start, targets[0], 100, 1.1f, 2, 3.1f),
                                        is("B", impact, impact, 0, 4.1f, 3, 6.1f)));
  EXPECT_THAT(draw(Charge),
              ElementsAre(is("A", start, start, 0, 1.1f, 2, 5), is("B", impact, impact, 0, 2.1f, 3, 5)));

  row.Fightspeed = 0;
  EXPECT_THAT(draw(Bullet), IsEmpty());
  row.Size = "2 2";
  EXPECT_THAT(draw(Charge), IsEmpty());
  EXPECT_THAT(TakeLog(), SizeIs(2));
  row.NumPerGroup = "0";
  EXPECT_THAT(draw(Base), ElementsAre(is("A", middle, middle, 0, 1.1f, 2, 5)));
  EXPECT_THAT(DrawSkillEffects(row, start, {}), IsEmpty());
}

TEST_F(HeroTest, ShowsTwentyEffectsAfterTheirDelayAndUsesThemAgain) {
  AddPool(PT_GFX_RTS, "Dart");
  ECSBattleSkillManager& skills = *ECSBattleSkillManager::Instance();
  for (int cast = 0; cast < 2; ++cast) {
    for (int i = 0; i < 25; ++i)
      skills.PlaySkill(TeamType::Team_Atk, {"Dart", {}, {10, 0, 0}, 40, 0.5f, 1, 2});
    Pass(0.25f, 0.25f);
    EXPECT_EQ(skills.Current_Effect_Num, 0);
    Pass(1.25f, 0.25f);
    EXPECT_EQ(skills.Current_Effect_Num, 20);
    EXPECT_EQ(Battle().HeroSkillRoot().ChildAt(0)->Position(), Vector3(40, 0, 0));
    Pass(0.5f, 0.25f);
    EXPECT_EQ(skills.Current_Effect_Num, 0);
  }
  EXPECT_EQ(Battle().HeroSkillRoot().ChildCount(), 25);
}

using WallTest = BattleFixture;

TEST_F(WallTest, SinksFourSecondsAfterItsCollapseUnlessItIsReset) {
  SceneObject& object = SceneObject::New("WallController");
  WallController& wall = object.Add<WallController>();
  wall.Walls = &SceneObject::New("Walls");
  const auto isSunk = [&] { return wall.Walls->GetTransform().Position().y < 0; };
  wall.DestroyWall();
  Pass(3.5f);
  EXPECT_FALSE(isSunk());
  Pass(1);
  EXPECT_TRUE(isSunk());

  wall.DestroyWall();
  wall.ResetWall();
  wall.ForceMoveDownWallIfIsInvoking();
  Pass(5);
  EXPECT_FALSE(isSunk());
  wall.DestroyWall();
  wall.ForceMoveDownWallIfIsInvoking();
  EXPECT_TRUE(isSunk());
}

struct CameraTest : BattleFixture {
  void Drag(engine::Vector2 by, int finger = engine::Input::mouse) {
    input.Press({}, finger);
    Pass(0.1f);
    input.Move(by, finger);
    Pass(0.1f);
    input.Release(finger);
    Pass(1);
  }

  engine::Screen screen{engine::Screen::Kind::None, 100, 100};
  engine::Input input;
  SceneObject& object = SceneObject::New("Camera");
};

TEST_F(CameraTest, TheReplaysCameraOrbitsZoomsAndShakesWithPauses) {
  CameraController_Battle_2& view = object.Add<CameraController_Battle_2>();
  Pass(1);
  EXPECT_NEAR(object.GetTransform().Position().Length(), 700, 1);
  const float heading = object.GetTransform().Angles().y;
  Drag({-100, 0});
  EXPECT_NEAR(object.GetTransform().Angles().y, heading - 20, 0.1);
  Drag({0, 180});
  EXPECT_NEAR(view.anchorDirection.y, 0.2, 0.01);
  Drag({0, -900});
  EXPECT_NEAR(view.anchorDirection.y, 0.65, 0.01);
  EXPECT_NEAR(object.GetTransform().Angles().y, heading - 20, 0.1) << "a quick swipe doesn't turn it over";
  input.TurnWheel({0, 100});
  Pass(1);
  EXPECT_EQ(view.zoom, 100);

  for (const int lifted : {1, 2}) {
    input.Press({}, 1);
    input.Press({90, 90}, 2);
    Pass(0.1f);
    input.Release(lifted);
    Pass(0.1f);
    const engine::Vector3 direction = view.anchorDirection;
    input.Move(lifted == 1 ? engine::Vector2{91, 90} : engine::Vector2{1, 0}, 3 - lifted);
    Pass(0.1f);
    EXPECT_LT(Distance(view.anchorDirection, direction), 0.01f) << "one pixel";
    input.Release(3 - lifted);
    Pass(0.1f);
  }

  const auto shakes = [&] {
    view.DoShakeCamera(100);
    Pass(0.1f);
    const bool isOff = Distance(object.GetTransform().Position(), view.TargetPosition()) > 5;
    Pass(0.9f);
    return isOff;
  };
  EXPECT_TRUE(shakes());
  EXPECT_FALSE(shakes());
  EXPECT_TRUE(shakes());

  input.PressKey(engine::Key('z'));  // only for developers
  Pass(1);
  input.ReleaseKey(engine::Key('z'));
  EXPECT_TRUE(shakes());
}

TEST_F(CameraTest, TheOtherCamerasPanAgainstThePointerAndTurn) {
  CameraController_Battle_1& touch = object.Add<CameraController_Battle_1>();
  Pass(1);
  Drag({0, -100}, 1);
  EXPECT_LT(touch.anchorPosition.x, 0);  // it looks towards -x
  input.Press({}, 1);
  input.Press({50, 0}, 2);
  Pass(0.1f);
  input.Move({0, 50}, 2);
  Pass(0.1f);
  EXPECT_NEAR(touch.anchorDirection.x, 0, 0.01) << "a quarter turn";
  input.Release(1);
  input.Release(2);
  touch.SetEnabled(false);

  CameraController& mouse = object.Add<CameraController>();
  input.PressButton(1);
  Drag({0, -100});
  EXPECT_LT(mouse.anchorPosition.x, 0);
  input.ReleaseButton(1);
  input.PressButton(2);
  Drag({0, 100});
  EXPECT_TRUE(mouse.lockDirectionToTarget);
}

using DeveloperTest = BattleFixture;

TEST_F(DeveloperTest, FieldsAndClearsTheArmiesOfTheSettingsByKeys) {
  engine::Input input;
  SetArmy(true, {0, 15});
  SetArmy(false, {0, 15});
  SceneObject::New("Tool").Add<BattleSimulateTool>();
  const auto unitsAfter = [&](char key) {
    input.PressKey(engine::Key(key));
    Pass(0.1f);
    input.ReleaseKey(engine::Key(key));
    return All<Unit_Filter>().size();
  };
  EXPECT_GT(unitsAfter('w'), 0);
  EXPECT_EQ(Flags().battleType, ECSBattleType::Simulate);
  EXPECT_EQ(unitsAfter('c'), 0);
}

TEST_F(DeveloperTest, ListsTheLinesOfTheLastBattleOnce) {
  SceneObject& object = SceneObject::NewRect("Panel");
  BattleDebug& panel = object.Add<BattleDebug>();
  panel.OriginT = &SceneObject::NewRect("Row");
  panel.OriginT->Add<engine::Text>();
  panel.OriginT->SetActive(false);
  panel.ScrollP = SceneObject::NewRect("List").Get<engine::RectTransform>();
  for (const auto& lines : {std::vector<std::string>{"first", "second"}, {"third"}}) {
    Data().BattleDebugInfo = lines;
    object.SetActive(false);
    object.SetActive(true);
    ASSERT_EQ(panel.ScrollP->ChildCount(), 2);
    EXPECT_EQ(panel.ScrollP->ChildAt(0)->Get<engine::Text>()->Content(), "first\n" + std::string(62, '*'));
    EXPECT_GT(panel.ScrollP->SizeDelta().y, 0);
  }
}

}  // namespace
