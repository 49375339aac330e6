/*
 * Runs the systems of a battle on small armies placed by hand and checks how groups march, aim,
 * shoot, die, close ranks and are heard. Field clears the battle and spawns both sides; a test
 * then sets health or queues shells itself, lets time pass and reads the components back. No
 * report is loaded, so losses come from the test and the numbers can be foretold. The world and
 * its systems are reused from one Field to the next, which the last test relies on to find
 * leftovers.
 */
#include "app/scenes/LC_SceneManager.h"
#include "battle/replay/animation/AnimationHighSystem.h"
#include "battle/replay/bullets/BulletHybridSystem.h"
#include "battle/replay/bullets/BulletSpawnSystem.h"
#include "battle/replay/clock/BattleSimulateSystem.h"
#include "battle/replay/effects/AudioSystem.h"
#include "battle/replay/effects/AutoDestroy.h"
#include "battle/replay/records/GroupRecords.h"
#include "battle/replay/stage/BattleFixture.h"
#include "engine/ecs/EntityWorld.h"
#include "engine/graphics/Camera.h"
#include "render/audio/AD_AudioChannel.h"
#include "support/Hearing.h"

namespace {

using engine::Entity;
using engine::Position;
using engine::Vector3;
using enum State;
using testing::IsEmpty;
using testing::SizeIs;

// The systems without the round clock: nobody dies unless the test says so.
struct FightTest : BattleFixture {
  // Without a delay and at this speed, groups come into reach within the few seconds the tests
  // allow.
  FightTest() {
    Settings().Group_MoveSpeed = 100;
    Settings().Move_Delay_Time = {};
  }

  template <class S>
  static S& System() {
    return *Battle().World().Get<S>();
  }
  // The order matters: the reset clears the former battle, the armies must be set before the
  // assets are created from them, and the simulation starts over once the new units exist.
  static void Field(const Army& attacker, const Army& defender) {
    Battle().ResetAllData();
    SetArmy(true, attacker);
    SetArmy(false, defender);
    Battle().CreateAllBattleAssets();
    System<BattleSimulateSystem>().ResetData();
  }
  // The result of the search is dereferenced unchecked, so the side must have a group of this kind
  // on the field.
  template <class Side>
  static Entity GroupOf(EntityType kind) {
    const std::vector<Entity> groups = All<GroupComponent, Side>();
    return *std::ranges::find(groups, kind, [](Entity group) { return Get<GroupComponent>(group).UnitType; });
  }
  // Queues a shell from the origin directly, so that no unit has to fire it. It is spawned when
  // the spawn system next runs, not here.
  static void Shell(const Vector3& target) {
    System<BulletSpawnSystem>().CachePrepareBulletSpawnQueue.Push(
        {{}, target, {}, EntityType::Armor, BulletType::Armor_ToLand});
  }
  // Counts hits by the effect objects in the scene, which remove themselves after a while, so it
  // must be asked soon after the impact.
  static size_t Hits() { return engine::Scenes::FindAll<AutoDestroy>().size(); }
};

TEST_F(FightTest, GroupsMarchIntoReachAndTheirUnitsFaceTheEnemy) {
  Field({0, 30}, {0, 30});
  Pass(4);
  const Entity group = GroupOf<Team_Atk_Filter>(EntityType::Infantry);
  EXPECT_EQ(Get<GroupStateComponent>(group).State, State_Attack);
  EXPECT_NEAR(Get<GroupTargetComponent>(group).TargetDistance, 25, 5);  // a step within the reach of 30
  for (const Entity unit : All<Unit_Filter, Team_Atk_Filter>()) {
    const auto& attack = Get<UnitAttackComponent>(unit);
    // An assertion, since the lines below read components of the target and need it to exist.
    ASSERT_TRUE(Entities().Has<Team_Def_Filter>(attack.targetEntity));
    EXPECT_LT(Get<UnitIndexComponent>(attack.targetEntity).UnitIndexInGroup, 10);
    const Vector3 position = Get<Position>(unit).value;
    // Both vectors have length 1, so a product above 0.9 means that the unit looks within about 26
    // degrees of its target.
    EXPECT_GT(Dot(Get<engine::Rotation>(unit).value * Vector3::Forward(),
                  (attack.attackPosition - position).Normalized()),
              0.9);
    EXPECT_LT(
        Distance(Get<Position>(Get<ShadowRefComponent>(unit).refShadow).value, position + Vector3::Up()),
        0.01);
  }

  // With no enemy left, the group must walk on to z = 400 and stop there, although each step at
  // speed 4 could carry it past the spot.
  for (const Entity unit : All<Unit_Filter, Team_Def_Filter>()) Get<UnitComponent>(unit).Health = 0;
  Flags().BattleSpeed = 4;  // steps far longer than what counts as arrived
  Pass(4);
  EXPECT_EQ(Get<GroupStateComponent>(group).State, State_Idle);
  EXPECT_NEAR(Get<Position>(group).value.z, 400, 1);
}

TEST_F(FightTest, UnitsStandApart) {
  Field({0, 30}, {20, 30});
  for (const Entity one : All<Unit_Filter>())
    for (const Entity other : All<Unit_Filter>()) {
      const auto kind = Get<UnitComponent>(one).UnitType;
      const Vector3 apart = Get<Position>(one).value - Get<Position>(other).value;
      const float spacing = SettingManager::Unit(kind).SpawnDistanceInGroup;
      // Pairs of different groups are left out, as is a unit paired with itself, whose distance of
      // 0 would fail.
      if (one == other || Get<UnitComponent>(one).GroupID != Get<UnitComponent>(other).GroupID) continue;
      // Neighbours may be close in one direction if they are far enough apart in the other. With a
      // spacing of 10, say, 6.5 sideways or 7 along is enough; the 0.99 allows for rounding.
      EXPECT_GE(std::max(std::abs(apart.x) / 0.65f, std::abs(apart.z) / 0.7f), 0.99f * spacing);
    }
}

TEST_F(FightTest, OnlyArmourPlanesAndTrapsFightFromBehindAWall) {
  Settings().WallHP = 10;
  SettingManager::SetSpawnTrapHP(EntityType::Trap_Tank, 1);
  Field({0, 15}, {1, 15, 1, 1});
  Pass(3);
  // The attackers are within reach of the wall by now, yet infantry and tanks behind it have to
  // stay idle.
  for (const EntityType kind : unitKinds)
    EXPECT_EQ(Get<GroupStateComponent>(GroupOf<Team_Def_Filter>(kind)).State,
              kind == EntityType::Armor || kind == EntityType::Plane ? State_Attack : State_Idle);
  EXPECT_EQ(Get<UnitAttackComponent>(All<Unit_Filter, Team_Atk_Filter>()[0]).targetUnitType,
            EntityType::Wall);

  const std::vector<Entity> traps = All<Trap_Filter>();
  EXPECT_EQ(Get<TrapAttackComponent>(traps[0]).targetEntity, (All<Unit_Filter, Team_Atk_Filter>()[0]));
  EXPECT_EQ(Get<StateComponent>(traps[1]).State, State_Idle);  // its divide is empty
}

TEST_F(FightTest, APlaneFliesOutAndBackAtItsHeight) {
  Field({.planes = 1}, {0, 15});
  const Entity plane = All<PlaneAIData>()[0];
  const float height = Get<Position>(plane).value.y;
  // Starts with the state expected at first, so that the loop records changes only.
  std::vector<PlaneState> states{PlaneState::WAIT_FOR_NEXT_ATTACK};
  // At most 600 * 0.05 = 30 seconds, so a plane that gets stuck fails the comparison instead of
  // hanging the test.
  for (int frame = 0; frame < 600 && states.size() < 4; ++frame) {
    Pass(0.05f);
    if (Get<PlaneAIData>(plane).PlaneState != states.back())
      states.push_back(Get<PlaneAIData>(plane).PlaneState);
  }
  EXPECT_THAT(states,
              testing::ElementsAre(PlaneState::WAIT_FOR_NEXT_ATTACK, PlaneState::FLY_TO_TARGET,
                                   PlaneState::FLY_TO_BEGIN_POSITION, PlaneState::WAIT_FOR_NEXT_ATTACK));
  EXPECT_NEAR(Get<Position>(plane).value.y, height, 0.01);
}

TEST_F(FightTest, UnitsFireOnceInAnIntervalAndHoldTheirDeathInBothQualities) {
  // Everyone is in reach from the start, so the time passed is spent on shooting and not on
  // marching.
  Settings().Group_Attack_Distance = 1000;
  for (const bool isHigh : {false, true}) {
    BattleController::SetIsUseHighQualtiy(isHigh);
    Field({0, 15}, {0, 15});
    // With the spawn system off nothing empties the queue, and its size is the number of shots.
    System<BulletSpawnSystem>().SetEnabled(false);
    Pass(21);
    // Every 3 seconds, and then when the clip next comes to its shot.
    EXPECT_THAT(System<BulletSpawnSystem>().CachePrepareBulletSpawnQueue.Size() / 30,
                testing::AllOf(testing::Ge(3), testing::Le(7)));
    for (const Entity unit : All<AnimationHighComponent>())
      ASSERT_LT(Get<AnimationHighComponent>(unit).attackTime, 4.1f);

    const Entity unit = All<Unit_Filter>()[0];
    const Vector3 stood = Get<Position>(unit).value;
    Get<UnitComponent>(unit).Health = 0;
    Pass(1.32f, 0.22f);  // in long frames, which pass over the end of the clip
    // The two qualities keep the progress of the clip in different places: high in the w of a
    // material value, low as a frame number.
    if (isHigh)
      EXPECT_GE(Get<engine::MaterialValue>(unit).value.w, 0.975f);
    else
      EXPECT_EQ(static_cast<int>(Get<AnimationComponent>(unit).drawTime), 4);
    // The body slides by its own RandomFix times 10 and no further.
    EXPECT_NEAR(Distance(Get<Position>(unit).value, stood), Get<UnitRemoveComponent>(unit).RandomFix * 10,
                0.1);
  }
}

TEST_F(FightTest, TheDeadLeaveFiftyAFrameAndTheRanksClose) {
  Settings().Max_Nav_Num = 1;
  Settings().Group_Attack_Distance = 1000;
  Field({0, 150}, {0, 15});
  const Entity group = GroupOf<Team_Atk_Filter>(EntityType::Infantry);
  const std::vector<Entity> units = All<Unit_Filter, Team_Atk_Filter>();
  // The first 120 of 150 die, which leaves units[120] as the foremost living one in the list.
  for (size_t i = 0; i < 120; ++i) Get<UnitComponent>(units[i]).Health = 0;
  Pass(1.5f, 0.25f);
  // The 120 dead go in three frames as 50, 50 and 20, so 150 becomes 100, 50 and 30. The group's
  // count and the battle's total have to fall together.
  for (const int32_t left : {100, 50, 30}) {
    Pass(0.05f);
    EXPECT_EQ(Get<GroupComponent>(group).UnitNum, left);
    EXPECT_EQ(Battle().Atk_Unit_Infantry_Num, left);
  }
  EXPECT_THAT(All<Shadow_Filter>(), SizeIs(30 + 15));

  const Vector3 front = Get<Position>(group).value, last = Get<Position>(units.back()).value;
  // The ranks close once the simulation is in this state, so the positions to compare with are
  // taken before it.
  Flags().simulateState = SimulateState::SimulateDamage;
  Pass(5.5f, 0.25f);
  EXPECT_EQ(Get<GroupSizeComponent>(group).Group_Height_Num, 9);  // one row at a time
  // A row holds 15 units, so one row closed up turns index 120 into 105 and ten rows into nine.
  EXPECT_EQ(Get<UnitIndexComponent>(units[120]).UnitIndexInGroup, 105);
  // The group's own position moves back by 5 as the indices drop by a row. The two cancel out, and
  // the last unit stays where it stood.
  EXPECT_FLOAT_EQ(Get<Position>(group).value.z, front.z - 5);
  EXPECT_LT(Distance(Get<Position>(units.back()).value, last), 0.01);
}

TEST_F(FightTest, ShellsFlyAnArcAndShowOneHitInACell) {
  Field({}, {});
  SettingManager::BulletDic().at(BulletType::Armor_ToLand)->hitDetalPos = {};
  Shell({});  // too near
  // The two targets are 9.8 apart and share a cell, so both shells fly but a single hit is shown.
  Shell({-4.9f, 0, 200});
  Shell({4.9f, 0, 200});
  Pass(0.05f);
  ASSERT_THAT(All<BulletComponent>(), SizeIs(2));
  EXPECT_THAT(All<FireEffectComponent>(), SizeIs(2));
  const Entity shell = All<BulletComponent>()[0];
  // Either of the two objects will do: both shells fly practically the same distance, so their
  // arcs are equally high.
  const auto object = System<BulletHybridSystem>().gos.begin()->second;

  float peak = 0;
  while (Get<BulletComponent>(shell).state != BulletState::Spent) {
    // Short steps, so that the highest position seen is close to the true top of the arc.
    Pass(0.02f, 0.02f);
    peak = std::max(peak, object->GetTransform().Position().y);
  }
  // The arc rises by 0.1875 of the distance: 2 + 37.5 = 39.5 for 200.
  EXPECT_NEAR(peak, 2 + 0.1875 * 200, 0.1);
  Pass(0.3f);
  EXPECT_EQ(Hits(), 1);
  Pass(2);
  EXPECT_EQ(Entities().Count(), 0);
  // The cell has to be freed as well, or later shells into it would show no hit.
  EXPECT_THAT(System<BulletHybridSystem>().posHasEffect, IsEmpty());

  // Two shells, because two objects were given back and the one held here may be handed out
  // second.
  Shell({0, 0, 200});
  Shell({0, 0, 200});
  Pass(0.05f);
  EXPECT_TRUE(object->ActiveSelf());  // it is used again
}

TEST_F(FightTest, OfTheSoundsOfAKindFewAreHeard) {
  engine::SceneObject::New("scenes").Add<LC_SceneManager>();
  engine::SceneObject::New("camera").Add<engine::Camera>().SetMain(true);
  const engine::Held<engine::Sound> sound = Tone(2);
  UT_PrefabPoolManager::Instance()->AddPrefabPool(
      UT_PrefabPoolManager::PrefabType::PT_AUDIO, "sfx_hit_tank", false,
      [sound](auto&&...) { return engine::Ref<engine::Object>(sound.Reference()); });
  AD_AudioManager::Instance()->Init();
  AD_AudioChannel& sounds =
      *AD_AudioManager::Instance()->GetChannelByType(AD_AudioManager::AudioChannelType::ACT_SFX);
  const auto playsAfter = [&](int hits) {
    // Fills the queue with equal hits at one place and runs a single frame of 0.06 seconds.
    System<AudioSystem>().audioQueue.resize(hits, {AudioType::Hit_Tank, {}});
    app.Step(0.06f);
    return sounds.Clips().size();
  };
  // Twenty hits in one frame make one sound. The next hit, 0.06 seconds later, is too soon; the
  // one after 0.12 seconds is heard.
  EXPECT_EQ(playsAfter(20), 1);
  EXPECT_EQ(playsAfter(1), 1);
  EXPECT_EQ(playsAfter(1), 2);
  Flags().HasBattleOver = true;
  Pass(1);
  // The two earlier sounds still count, so a new one after the end of the battle would make three.
  EXPECT_EQ(playsAfter(1), 2);
}

TEST_F(FightTest, TheTeardownLeavesNothingToTheNextBattle) {
  SettingManager::BulletDic().at(BulletType::Armor_ToLand)->hitDetalPos = {};
  // The second turn repeats the first with the same numbers, so anything left over from the first
  // would change a count.
  for (int replay = 0; replay < 2; ++replay) {
    Field({0, 90}, {});
    Shell({0, 0, 100});
    for (const Entity unit : All<Unit_Filter>()) Get<UnitComponent>(unit).Health = 0;
    Pass(0.75f, 0.25f);
    EXPECT_EQ(Battle().Atk_Unit_Infantry_Num, 90);
    Pass(0.75f, 0.25f);
    EXPECT_EQ(Hits(), 1);
    Pass(0.01f, 0.01f);
    // 90 - 50 = 40 after one frame of removal.
    EXPECT_EQ(Battle().Atk_Unit_Infantry_Num, 40);  // the others wait to be removed
    // Queued but never spawned: the next Field or the final reset comes while this shell and 40
    // dead are still waiting.
    Shell({50, 0, 50});
  }
  Battle().ResetAllData();
  // Gives anything still queued the time to appear before the entities are counted.
  Pass(1);
  EXPECT_EQ(Entities().Count(), 0);
  EXPECT_FALSE(engine::Scenes::FindObject("BattleRoot"));
}

}  // namespace
