#include "app/GameMain.h"
#include "app/scenes/LC_SceneManager.h"
#include "battle/replay/camera/CameraController_Battle_2.h"
#include "battle/replay/records/GroupRecords.h"
#include "battle/replay/records/HeroRecords.h"
#include "battle/replay/records/LookRecords.h"
#include "battle/replay/records/TrapRecords.h"
#include "battle/replay/records/UnitRecords.h"
#include "battle/replay/stage/BattleFixture.h"
#include "battle/replay/world/Bootstrap.h"
#include "engine/ecs/EntityDrawing.h"
#include "engine/graphics/Screen.h"

namespace {

using engine::Entity;
using engine::EntityRenderer;
using engine::Position;
using engine::SceneObject;
using engine::Vector3;
using testing::AllOf;
using testing::ElementsAre;
using testing::Ge;
using testing::IsEmpty;
using testing::Le;
using testing::SizeIs;
using enum EntityType;

struct SetUpTest : BattleFixture {
  static void Field(const Army& attacker, const Army& defender) {
    SetArmy(true, attacker);
    SetArmy(false, defender);
    Battle().ResetAllData();
    Battle().CreateAllBattleAssets();
  }
  static Entity Group(bool isAtk, EntityType kind, int32_t divide = 0) {
    for (const Entity group : All<GroupComponent>())
      if (Get<TeamComponent>(group).Team == TeamOf(isAtk) && Get<GroupComponent>(group).UnitType == kind &&
          Get<DivideComponent>(group).DivideIndex == divide)
        return group;
    return {};
  }
  static Vector3 PlaceOf(Entity entity) { return Get<Position>(entity).value; }
  static bool IsBlue(Entity entity) {
    return Get<EntityRenderer>(entity).look->materials[0]->HasKeyword("_ISBLUE_ON");
  }
};

TEST_F(SetUpTest, SplitsTheArmiesIntoDividesOfFullRows) {
  Settings().Spawn_Nav_Width = 25;
  Settings().Divide_Distance = 35;
  Settings().Max_Nav_Num = 5;
  Field({.infantry = 460, .tanks = 10}, {.infantry = 300});

  EXPECT_EQ(Battle().DIVIDE_NUM, 4);
  EXPECT_THAT(All<GroupComponent>(), SizeIs(2 * 4 * 4)) << "empty ones, too";
  EXPECT_EQ(Battle().Atk_Unit_Tank_TotalNum, 20);
  EXPECT_EQ(Battle().Atk_Unit_Tank_Num, 20);
  EXPECT_THAT((All<Unit_Tank_Filter, Team_Atk_Filter>()), SizeIs(20));
  EXPECT_THAT((All<Unit_Infantry_Filter, Team_Def_Filter>()), SizeIs(300));

  int32_t divide = 0;
  for (const float x : {0.0f, -60.0f, 60.0f, -120.0f}) {
    const Entity attackers = Group(true, Infantry, divide), defenders = Group(false, Infantry, divide);
    const float offset = divide == 0 ? 0 : 100;
    EXPECT_EQ(PlaceOf(attackers).x, x);
    EXPECT_THAT(PlaceOf(attackers).z, AllOf(Ge(-200), Le(-200 + offset)));
    EXPECT_THAT(PlaceOf(defenders).z, AllOf(Ge(200), Le(200 + offset)));
    EXPECT_EQ(Get<GroupNavComponent>(attackers).NavPosition, Vector3(x, 1, 400));
    EXPECT_EQ(Get<GroupNavComponent>(defenders).NavPosition, Vector3(x, 1, -400));

    const Entity tanks = Group(true, Tank, divide++);
    EXPECT_NEAR(Get<AttackDistanceDetalComponent>(tanks).AttackDistanceDetal, 23 * 5 + 5, 0.001);
    EXPECT_THAT(Get<RandomData>(tanks).MoveSpeedFix,
                AllOf(Ge(-0.25f), Le(0), Get<RandomData>(attackers).MoveSpeedFix));
    EXPECT_THAT(Get<MoveDelayComponent>(tanks).DelayTime,
                AllOf(Ge(0), Le(5), Get<MoveDelayComponent>(attackers).DelayTime));
  }

  for (const auto& [units, divides] : {std::pair(0, 1), {199, 1}, {5000, 5}}) {
    Battle().UpdateDivideNumByMaxTotalNum(units);
    EXPECT_EQ(Battle().DIVIDE_NUM, divides);
  }
}

TEST_F(SetUpTest, LinesTheKindsUpByFormation) {
  Settings().Formation_Def_Type = FormationType::Tank_Armor_Infantry;
  SettingManager::Unit(Armor).ExtraHeightLine = 3;
  SettingManager::Unit(Armor).ExtraHeightPerSpecialLine = 7;
  Field({}, {.infantry = 1, .planes = 1, .tanks = 16});

  // Two rows of tanks and a gap; no armour, but its two extra gaps; a row of infantry and a gap.
  int32_t line = 0;
  for (const auto& [kind, behind] : {std::pair(Tank, 0.0f), {Armor, 15}, {Infantry, 29}, {Plane, 39}}) {
    const Entity group = Group(false, kind);
    EXPECT_EQ(Get<LineComponent>(group).LineIndex, line++);
    EXPECT_EQ(PlaceOf(group).z, 200 + behind);
    EXPECT_EQ(Get<AttackDistanceDetalComponent>(group).AttackDistanceDetal, kind == Plane ? 10000 : behind);
  }
  EXPECT_EQ(Get<LineComponent>(Group(true, Infantry)).LineIndex, 0);
  EXPECT_EQ(Battle().CalculateUnitMoveTime(), 40);
}

TEST_F(SetUpTest, PlacesTheSlotsOfBlocksAndWedges) {
  SettingManager::Unit(Tank).ExtraHeightPerSpecialLine = 100;
  const struct {
    int32_t runs, index;
    Vector3 slot;
  } blocks[] = {{2, 0, {-10, 0, 0}}, {2, 8, {10, 0, 20}}, {2, 9, {-10, 0, 130}}, {0, 17, {10, 0, 50}}};
  for (const auto& [runs, index, slot] : blocks) {
    SettingManager::Unit(Tank).ExtraHeightLine = runs;
    EXPECT_EQ(BattleController::GetUnitPositionByIndex(Tank, false, {}, 3, 6, index, 10), slot) << index;
    EXPECT_EQ(BattleController::GetUnitPositionByIndex(Tank, true, {}, 3, 6, index, 10).z, -slot.z);
  }

  int32_t index = 0;
  for (const Vector3& slot : {Vector3(), {0, 0, -10}, {-10, 0, -20}, {10, 0, -20}, {-20, 0, -30}})
    EXPECT_EQ(BattleController::GetUnitPositionByIndex_Triangle(true, {}, index++, 10), slot);
  for (const auto& [slots, planes] : {std::pair(0, 0),
                                      {1, 1},
                                      {10, 1},
                                      {11, 4},
                                      {20, 4},
                                      {21, 11},
                                      {30, 11},
                                      {31, 37},
                                      {35, 37},
                                      {36, 46},
                                      {54, 56}})
    EXPECT_EQ(BattleController::GetPlaneUnitNum(slots), planes) << slots;
}

TEST_F(SetUpTest, TiesEachUnitToItsGroupAndShadow) {
  SettingManager::Unit(Plane).ShadowScale = {7, 8, 9};
  Field({.tanks = 1}, {.planes = 1});
  ASSERT_THAT(All<Unit_Filter>(), SizeIs(15 + 4));

  for (const Entity unit : All<Unit_Filter>()) {
    const bool flies = Entities().Has<PlaneAIData>(unit);
    const Entity group = Get<UnitRefGroupComponent>(unit).refGroup,
                 shadow = Get<ShadowRefComponent>(unit).refShadow;
    const UnitIndexComponent& index = Get<UnitIndexComponent>(unit);
    const Vector3 slot = PlaceOf(group) + index.UnitPositionFromGroupPosition;
    EXPECT_EQ(group, flies ? Group(false, Plane) : Group(true, Tank));
    EXPECT_THAT(Get<GroupComponent>(group).GroupID, AllOf(index.GroupID, Get<UnitComponent>(unit).GroupID));
    EXPECT_EQ(Get<LineComponent>(unit).LineIndex, flies ? 3 : 1);
    EXPECT_EQ(Get<UnitComponent>(unit).Health, 1);
    EXPECT_EQ(PlaceOf(unit), slot + index.UnitRandomPositionDetal);
    EXPECT_LE(std::abs(index.UnitRandomPositionDetal.z), 1.25f);
    EXPECT_THAT(slot.y, AllOf(Ge(flies ? 150 : 0), Le(flies ? 200 : 0)));
    EXPECT_NEAR((Get<engine::Rotation>(unit).value * Vector3::Forward()).z, flies ? -1 : 1, 0.001);
    EXPECT_EQ(Get<UnitRemoveComponent>(unit).RemoveTime, flies ? 0.25f : 1.5f);
    EXPECT_EQ(Get<UnitRefShadowComponent>(shadow).refUnit, unit);
    EXPECT_EQ(PlaceOf(shadow), slot);
    EXPECT_EQ(Get<engine::Scale>(shadow).value.x, flies ? 7 : 3);
  }
}

TEST_F(SetUpTest, HasFramesForEveryUnitAndTrapInLowQuality) {
  ASSERT_TRUE(Begin(reports::Siege()));
  EXPECT_THAT(Battle().unitMesh, SizeIs((4 * 4 + 4) * 4));
  EXPECT_THAT(All<AnimationComponent>(), SizeIs(All<Shadow_Filter>().size()));
  EXPECT_THAT(All<engine::MaterialValue>(), IsEmpty());
  for (const auto& [key, frames] : Battle().unitMesh) {
    EXPECT_GE(frames.size(), 5u);
    EXPECT_EQ(frames[0]->SubMeshCount(), 1);
    EXPECT_LE(frames[0]->Coarse()->Triangles().size(), 3u * 50);
  }
  const Bootstrap& shared = *Bootstrap::Instance();
  EXPECT_TRUE(shared.BlueUnit_MeshInstanceRender->materials[0]->HasKeyword("_ISBLUE_ON"));
  EXPECT_FALSE(shared.Shadow_MeshInstanceRender->materials[0]->UsesInstancing());
}

TEST_F(SetUpTest, SharesALookInHighQualityAndPaintsTheViewerBlue) {
  Field({.tanks = 1}, {});  // it begins in low quality
  BattleController::SetIsUseHighQualtiy(true);
  for (const bool watchesAsDefender : {false, true}) {
    Battle().RevertUnitColor = watchesAsDefender;
    ASSERT_TRUE(Begin(reports::Siege()));
    const auto attackers = All<Unit_Tank_Filter, Team_Atk_Filter>();
    EXPECT_EQ(IsBlue(attackers[0]), !watchesAsDefender);
    EXPECT_EQ(IsBlue(All<Unit_Tank_Filter, Team_Def_Filter>()[0]), watchesAsDefender);
    EXPECT_EQ(Get<EntityRenderer>(attackers[0]).look, Get<EntityRenderer>(attackers.back()).look);
    EXPECT_THAT(Get<EntityRenderer>(attackers[0]).look->clips,
                AllOf(SizeIs(4), Each(testing::Not(IsEmpty()))));
    EXPECT_NE(Get<engine::MaterialValue>(attackers[0]).value, Get<engine::MaterialValue>(attackers[1]).value);

    const Entity trap = All<Trap_Filter, AnimationHighComponent>().at(0);
    EXPECT_FALSE(IsBlue(trap));
    EXPECT_EQ(Get<engine::MaterialValue>(trap).value, (engine::Vector4{0, 1, 0, 0}));
    EXPECT_THAT(All<AnimationComponent>(), IsEmpty());
    EXPECT_TRUE(Bootstrap::Instance()->Shadow_MeshInstanceRender->materials[0]->UsesInstancing());
  }
}

TEST_F(SetUpTest, PutsWallTrapsAndHeroesOnTheField) {
  const Report report = reports::Siege();
  report->defSimpleStartInfo->startUnitList.pop_back();  // the traps against planes
  report->atkSimpleStartInfo->startHeroList = {reports::captainID, 0, reports::pilotID};
  ASSERT_TRUE(Begin(report));

  EXPECT_TRUE(Battle().WallIsExist() && Battle().TrapTankIsExist());
  EXPECT_FALSE(Battle().TrapPlaneIsExist());
  EXPECT_THAT(All<Wall_Filter>(), SizeIs(2 * 8));
  EXPECT_EQ(PlaceOf(Group(false, Wall, 1)), Vector3(-85, 0, -45));
  EXPECT_EQ(Get<GroupComponent>(Group(false, Wall, 1)).GroupID, 10002);
  EXPECT_THAT(All<Trap_Filter>(), SizeIs(3 * 4));
  EXPECT_EQ(PlaceOf(Group(false, Infantry, 1)).z, 200) << "all divides stand right behind the wall";

  const auto heroes = All<Hero_Filter, Team_Atk_Filter>();
  ASSERT_THAT(heroes, SizeIs(2));
  const float depth = Get<HeroComponent>(heroes[1]).AttackDistance;
  EXPECT_EQ(Get<HeroNavComponent>(heroes[1]).NavPosition, Vector3(25, 0, -200 - depth));
  EXPECT_LT(-200 - depth, PlaceOf(Group(true, Plane)).z);

  ASSERT_TRUE(Begin(reports::Between({}, {{}})));
  EXPECT_FALSE(Battle().WallIsExist() || Battle().TrapTankIsExist());
  EXPECT_THAT(All<Wall_Filter>(), IsEmpty());
}

TEST_F(SetUpTest, BeginsAnewWithNewIdsAndChances) {
  Field({.infantry = 200}, {});
  const float fix = Get<RandomData>(Group(true, Infantry)).MoveSpeedFix;
  const engine::Ref<engine::Transform> bullets = &Battle().BulletRoot();
  EXPECT_EQ(bullets->Parent(), &Battle().BattleRoot());

  Field({.infantry = 200}, {});
  EXPECT_EQ(Get<GroupComponent>(Group(true, Infantry)).GroupID, 17);
  EXPECT_NE(Get<RandomData>(Group(true, Infantry)).MoveSpeedFix, fix);
  EXPECT_THAT(All<Unit_Filter>(), SizeIs(AllOf(210u, size_t(Battle().Atk_Unit_Infantry_TotalNum))));

  engine::Destroy(Battle().Owner());
  app.Step(0);
  EXPECT_FALSE(bullets);
  EXPECT_FALSE(Bootstrap::Instance()->Shadow_MeshInstanceRender);
}

TEST_F(SetUpTest, FieldsOneKindAlone) {
  SetArmy(false, {.armor = 200});
  Battle().InitBornPostions();
  Battle().UpdateNavPoints();
  Battle().CreateGroup(TeamType::Team_Def, Armor);
  EXPECT_THAT(All<GroupComponent>(), SizeIs(2));
  EXPECT_EQ(PlaceOf(Group(false, Armor)), Vector3(0, 0, 400)) << "the third line";
  EXPECT_EQ(Battle().Def_Unit_Armor_Num, 210);
}

TEST_F(SetUpTest, NamesTemplatesAndBullets) {
  EXPECT_EQ(BattleController::GetResName(Armor, 2, true), "C_Armor_T2_L_RTS_Blue");
  EXPECT_EQ(BattleController::GetResName(Trap_Armor, 2, true), "City_Trap_L_03_Red");
  EXPECT_EQ(BattleController::GetRenderResName(Trap_Tank, 1), "City_Trap_L_01");
  EXPECT_EQ(BattleController::GetResName(Wall, 3, true), "");
  EXPECT_THAT(TakeLog(), ElementsAre("GetResName Error -- Type:Wall -- Level:3"));

  const std::tuple<EntityType, EntityType, BulletType> shots[] = {
      {Armor, Plane, BulletType::Armor_ToSky}, {Armor, Wall, BulletType::Armor_ToLand},
      {Plane, Plane, BulletType::Plane_ToSky}, {Plane, Tank, BulletType::Plane_ToLand},
      {Infantry, Plane, BulletType::Infantry}, {Trap_Plane, Tank, BulletType::Trap_Plane},
      {Hero, Plane, BulletType::Tank}};
  for (const auto& [shooter, target, bullet] : shots)
    EXPECT_EQ(BattleController::GetBulletType(shooter, target), bullet);
}

TEST_F(SetUpTest, ShakesTheViewOnlyForWhatItSees) {
  Battle().DoShakeWhenBoomInSight({0, 0, 100});  // without a camera
  const engine::Screen screen(engine::Screen::Kind::None, 100, 100);
  SceneObject& object = SceneObject::New("Camera");
  object.Add<engine::Camera>();
  const CameraController_Battle_2& view = object.Add<CameraController_Battle_2>();
  Battle().DoShakeWhenBoomInSight({100, 0, 100});
  Battle().DoShakeWhenBoomInSight({0, 0, -100});
  EXPECT_FALSE(view.IsShake);
  Battle().DoShakeWhenBoomInSight({10, 0, 100});
  EXPECT_TRUE(view.IsShake);
}

TEST_F(SetUpTest, ShowsTheAttackerOfAStageInBlueAgain) {
  SceneObject& root = SceneObject::New("GameAPP");
  root.Add<GameMain>();
  Battle().RevertUnitColor = true;
  root.Add<LC_SceneManager>().LoadScene_ECS_PvE(1001, true, nullptr, nullptr, 3);
  EXPECT_FALSE(Battle().RevertUnitColor);
  EXPECT_THAT(TakeLog(), ElementsAre(testing::HasSubstr("战斗数据异常")));
}

}  // namespace
