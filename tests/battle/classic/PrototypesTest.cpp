#include "battle/classic/ClassicFixture.h"
#include "battle/classic/camera/RtsCamera.h"
#include "battle/classic/prototypes/LC_Scene_Fight.h"
#include "battle/classic/prototypes/TestBehaviours.h"
#include "battle/classic/prototypes/VehicleTasks.h"
#include "battle/classic/prototypes/Vehicles.h"
#include "battle/classic/prototypes/Weapons.h"
#include "engine/ai/GuidedMissile.h"
#include "engine/effects/EffectPool.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "protocol/Battle.h"

namespace {

using engine::Ref;
using engine::SceneObject;
using engine::Scenes;
using engine::Vector3;
using Status = engine::BehaviourNode::Status;

struct PrototypesTest : ClassicFixture {
  SceneObject& At(const Vector3& position, const std::string& json = "{}") {
    SceneObject& object = Make(json);
    object.GetTransform().SetPosition(position);
    return object;
  }
  template <class Kind>
  Kind& Vehicle(const std::string& kind, const std::string& fields = "", const Vector3& position = {}) {
    return *At(position,
               R"({"tag": "Unit_A_Vehicle", "components": [{"$class": "Steering", "PreferredSpeed": 10},
      {"$class": "SteeringAvoidance"}, {"$class": "BoxCollider"}, {"$class": ")" +
                   kind + '"' + fields + R"(}],
      "children": [{"name": "Turret", "children": [{"name": "Barrel"}]}, {"name": "Wheel"}]})")
                .Get<Kind>();
  }
  static constexpr const char* turret =
      R"(, "m_kTurret_HeadingRotNode": {"$ref": "Turret"}, "m_kTurret_ElevationRotNode": {"$ref": "Barrel"})";

  engine::Input input;
};

TEST_F(PrototypesTest, TheEarlyScenesCountHitsAndDropTheirUnits) {
  mails->m_kBattleInfoMap.Set(0, std::make_shared<Protocol::ST_BattleInfo_PB>());
  const Scenes::TargetScope inScene(Scenes::Add("BattleScenes"));
  auto& fight = SceneObject::New("Fight").Add<LC_Scene_Fight>();
  scenes.OnLoadScene("BattleScenes");
  EXPECT_TRUE(fight.m_kBattleInfoPB);
  auto& drone = Vehicle<LC_Unit_Base>("LC_Unit_AirCraft_Drone");
  drone.Init(7, 1);
  fight.m_kUnitsMap_FactionB[7] = {4, 10, {}};
  for (const int32_t shown : {7, 6, 4, 4}) {
    drone.Owner()->Send("OnHit");
    EXPECT_EQ(fight.m_kUnitsMap_FactionB[7].m_iUnitShowCount, shown);
  }

  auto& twin = SceneObject::New("Twin").Add<LC_Scene_BattleReplay>();
  twin.StartPlayBack(fight.m_kBattleInfoPB);
  twin.m_kUnitsMap_FactionA[7] = {};
  EXPECT_FALSE(twin.IsRoundOver());
  Pass(3);
  EXPECT_TRUE(twin.IsRoundOver());
  twin.HideScene();
  EXPECT_TRUE(twin.m_kUnitsMap_FactionA.Empty());
}

TEST_F(PrototypesTest, TurretsFollowTheAimWithinTheirLimits) {
  auto& laser = Vehicle<LC_Unit_Tank_Laser>("LC_Unit_Tank_Laser", turret);
  auto& gun = Vehicle<LC_Unit_Vehicle_MachineGun>("LC_Unit_Vehicle_MachineGun", turret);
  for (LC_Unit_Base* unit : {static_cast<LC_Unit_Base*>(&laser), static_cast<LC_Unit_Base*>(&gun)})
    unit->AnimTo({10, 30, 0});
  Pass(4);
  EXPECT_NEAR(laser.m_kTurret_HeadingRotNode->LocalAngles().y, 60, 0.2f);
  EXPECT_NEAR(laser.m_kTurret_ElevationRotNode->LocalAngles().x, 360 - 40, 0.2f);
  EXPECT_THAT(gun.m_kTurret_HeadingRotNode->LocalAngles(), IsNear({360 - 60, 0, 90}, 0.3f));
}

TEST_F(PrototypesTest, VehiclesDriveAroundEachOther) {
  auto& gun = Vehicle<LC_Unit_Vehicle_MachineGun>(
      "LC_Unit_Vehicle_MachineGun", turret + std::string(R"(, "m_kBackWheels": [{"$ref": "Wheel"}])"));
  auto& launcher = Vehicle<LC_Unit_Tank_Missile>("LC_Unit_Tank_Missile", "", {0, 0, 5});
  gun.EnablePathingFinding(false);
  gun.MoveTo({0, 0, 10});
  Pass(1);
  EXPECT_EQ(gun.m_kBackWheels[0]->LocalRotation(), engine::Quaternion());
  gun.EnablePathingFinding(true);
  gun.MoveTo({0, 0, 10});
  for (int frame = 0; frame < 40; ++frame) {
    Pass(0.05f);
    ASSERT_GT(Distance(PlaceOf(&gun), PlaceOf(&launcher)), 1.99f);
  }
  EXPECT_THAT(PlaceOf(&gun), IsNear({0, 0, 10}));
  EXPECT_TRUE(gun.IsStop());
  EXPECT_NE(gun.m_kBackWheels[0]->LocalRotation(), engine::Quaternion());

  launcher.MoveTo({5, 9, 5});
  Pass(0.7f);
  EXPECT_FALSE(launcher.IsStop());
  Pass(0.2f);
  EXPECT_TRUE(launcher.IsStop());
}

TEST_F(PrototypesTest, ATreeFindsItsEnemyDrivesThereAndFires) {
  Make("{}").Add<engine::EffectPool>();
  auto& unit = Vehicle<LC_Unit_Tank_Laser>("LC_Unit_Tank_Laser", turret);
  auto& weapon = unit.Owner()->Add<SK_IsolateBullet>();
  weapon.m_fSkillCD = 1;
  weapon.m_kFireSockets = {unit.m_kTurret_ElevationRotNode};
  weapon.m_kBulletFire = &Make("{}");
  unit.m_kSkills = {&weapon};
  unit.Owner()->Add<engine::BehaviourTree>().root =
      Make(R"({"components": [{"$class": "SequenceNode"}], "children": [
    {"name": "Enemy", "components": [{"$class": "SharedObject"}]},
    {"components": [{"$class": "BH_Action_FindEnemyUnit", "m_kTargetGameObject": {"$ref": "Enemy"}}]},
    {"components": [{"$class": "BH_Action_MoveToTarget", "m_kTargetGameObject": {"$ref": "Enemy"}, "m_fDistance": 10}]},
    {"components": [{"$class": "BH_Action_StopMove"}]},
    {"components": [{"$class": "BH_Condition_IsMoveStop"}]},
    {"components": [{"$class": "BH_Action_Attack", "m_kTargetGameObject": {"$ref": "Enemy"}}]}]})")
          .Get<engine::BehaviourNode>();
  Pass(1);
  EXPECT_EQ(PlaceOf(&unit), Vector3());
  At({0, 0, 30}, R"({"tag": "Unit_B_Vehicle"})");
  Pass(4.5f);
  EXPECT_THAT(PlaceOf(&unit), IsNear({0, 0, 20}, 0.6f));
  EXPECT_EQ(unit.m_kTurret_ElevationRotNode->ChildCount(), 3);
  unit.EnableAI(false);
  Pass(2);
  EXPECT_EQ(unit.m_kTurret_ElevationRotNode->ChildCount(), 3);
}

TEST_F(PrototypesTest, LooksForAClearShot) {
  SceneObject& actor = *Vehicle<LC_Unit_Tank_Laser>("LC_Unit_Tank_Laser", turret).Owner();
  auto& enemy = actor.Add<engine::SharedObject>();
  auto& sight = actor.Add<BH_Condition_ClearSight>();
  auto& sidestep = actor.Add<BH_Action_MoveAroundTarget>();
  sight.m_kTargetGameObject = sidestep.m_kTargetGameObject = &enemy;
  sight.m_kRayCastLayerMask = 1;
  EXPECT_EQ(sight.Tick(actor), Status::Failure);
  enemy.value = &At({0, 0, 30}, R"({"components": [{"$class": "BoxCollider"}]})");
  EXPECT_EQ(sight.Tick(actor), Status::Success);
  EXPECT_EQ(enemy.value->Layer(), 0);
  At({-1, 0, 9}, R"({"components": [{"$class": "BoxCollider"}]})");
  EXPECT_EQ(sight.Tick(actor), Status::Failure) << "a ray at the side is blocked";

  sidestep.m_fKeepMinDistance = sidestep.m_fKeepMaxDistance = 5;
  sidestep.Tick(actor);
  Pass(4);
  EXPECT_THAT(PlaceOf(&sight), IsNear({20, 0, 25}));
}

TEST_F(PrototypesTest, MissilesFindTheirTargetAndPiecesFly) {
  auto& barrage = Make("{}").Add<EffectControl>();
  barrage.m_kMissilePrefab = &At({}, R"({"components": [{"$class": "GuidedMissile", "Lifetime": 99}]})");
  barrage.m_kMissilePrefab->Get<engine::GuidedMissile>()->explosion = &At({}, R"({"tag": "Blast"})");
  barrage.m_kMissileLauncher = &Make("{}");
  barrage.m_kExplorePoint = {&At({0, 0, -40})};
  Pass(6);
  bool hasHit = false;
  Scenes::Walk([&](SceneObject& object) {
    hasHit |= object.Tag() == "Blast" && Distance(object.GetTransform().Position(), {0, 0, -40}) < 2;
    return true;
  });
  EXPECT_TRUE(hasHit);

  SceneObject& wreck =
      Make(R"({"components": [{"$class": "AT_Explosive", "m_kExplosiveComponents": [{"$ref": "Lid"}]}],
    "children": [{"name": "Lid"}]})");
  const Ref<engine::Transform> lid = wreck.GetTransform().Child("Lid");
  wreck.Send("OnExplosive", 1000);
  Pass(1);
  EXPECT_GT(lid->Position().y, 3);
  app.Step(30);
  EXPECT_FALSE(lid);
}

TEST_F(PrototypesTest, TestGroupsAimAtEachOtherAndAPlaneFliesArcs) {
  const std::string row = R"({"components": [{"$class": "LC_BattleUnitGroup"}], "children": [
    {"components": [{"$class": "Rts_MeshAnim"}]}, {"components": [{"$class": "Rts_MeshAnim"}]}]})";
  const SceneObject &left = Make(row), &right = Make(row);
  auto& flight = Make("{}").Add<PlaneFlyNavTest>();
  flight.plane = &flight.GetTransform();
  flight.beginPosTransform = &At({}).GetTransform();
  flight.endPosTranform = &At({0, 0, 10}).GetTransform();
  Pass(2.5f);
  for (const auto& unit : left.GetAllBelow<LC_BattleUnitTest>())
    EXPECT_EQ(unit->target->Parent()->Owner(), &right);
  EXPECT_THAT(PlaceOf(&flight), IsNear({-2, 0, 4}, 0.01f));
  app.Step(5);
  EXPECT_THAT(PlaceOf(&flight), IsNear({2, 0, 6}, 0.01f));
}

TEST_F(PrototypesTest, TheCameraFollowsFingersWheelAndTargets) {
  RtsCamera& camera = *Make(R"({"components": [{"$class": "Camera"}, {"$class": "RtsTouchHandler"},
    {"$class": "RtsCamera", "scrollValue": 0, "bound": [-5, -5, 10, 10], "allowFollow": true,
     "keyBoardControl": true}]})")
                           .Get<RtsCamera>();
  Pass(3);
  EXPECT_THAT(PlaceOf(&camera), IsNear({0, 30, 0}));
  input.Press({500, 100});
  Pass(0.05f);
  input.Move({100, 100});
  Pass(0.05f);
  input.Release();
  input.TurnWheel({0, -9});
  Pass(4);
  EXPECT_THAT(PlaceOf(&camera), IsNear({5, 70, 0}));
  EXPECT_NEAR(camera.GetTransform().Angles().x, 65, 0.1f);
  EXPECT_NEAR(camera.Get<engine::Camera>()->FieldOfView(), 110, 0.1f);

  RtsCamera::Follow(&At({50, 0, 9}).GetTransform());
  Pass(3);
  RtsCamera::CancelFollow();
  Pass(3);
  EXPECT_THAT(PlaceOf(&camera), IsNear({50, 70, 9})) << "only moves keep within the bound";
  RtsCamera::LockFixedPoint(&At({1, 2, 3}).GetTransform());
  Pass(3);
  EXPECT_THAT(PlaceOf(&camera), IsNear({1, 2, 3}));
}

}  // namespace
