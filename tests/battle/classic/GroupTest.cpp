#include "battle/classic/ClassicFixture.h"
#include "battle/classic/groups/GroupPanels.h"
#include "battle/classic/states/SM_Machine_BattleGroup.h"
#include "battle/classic/units/BattleAgent.h"
#include "battle/classic/units/LC_BattleUnitFollow.h"
#include "engine/graphics/Screen.h"
#include "engine/models/BakedClipPlayer.h"
#include "engine/navigation/Avoidance.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Slider.h"
#include "render/units/Rts_MeshAnim.h"

namespace {

using engine::Ref;
using engine::Vector3;
using testing::ElementsAre;

struct GroupTest : ClassicFixture {
  static ptrdiff_t Living(const LC_BattleGroup& group) {
    return std::ranges::count_if(group.mModelList, [](const auto& model) { return !model->IsDead(); });
  }
  static std::string ClipOf(const LC_BattleUnitBase* model) {
    return model->Get<engine::BakedClipPlayer>()->CurrentClip();
  }
};

TEST_F(GroupTest, ShowsAsManyModelsAsItHasPlacesFor) {
  SetConfig(189, "4 1 15");
  Begin({{tank, 1000}, {plane, 10}}, {{tank, 1}});
  EXPECT_THAT(TakeLog(), ElementsAre("eInfantry兵种编队配置表错误", "eInfantry兵种编队配置表错误"));
  EXPECT_EQ(Blue(1).FireDistance, 30);
  EXPECT_EQ(Blue(0).mModelList.size(), 8u);
  EXPECT_EQ(Blue(0).iPerDamageUnit, 125);
  EXPECT_EQ(Blue(0).mModelList[0]->GetTransform().LocalScale(), Vector3::One() * 2);
  EXPECT_TRUE(Blue(0).mModelList[0]->Get<BattleAgent>());
  EXPECT_FALSE(Blue(3).mModelList[0]->Get<BattleAgent>());
}

TEST_F(GroupTest, LosesOneModelAHitAndAllWithItsLastTroops) {
  Begin({}, {{tank, 60}, {infantry, 1}, {mecha, 1001}, {trap, 10}});
  LC_BattleGroup& group = Red(0);
  const Ref<LC_BattleUnitBase> first = group.mModelList[0];
  group.OnHit(first, 25);  // before it has panels
  EXPECT_EQ(std::tuple(group.iCurrentUnitNum, Living(group), group.iCurDamageUnit), std::tuple(35, 5, 15));
  group.OnHit({group.mModelList[1], group.mModelList[2], group.mModelList[3]}, 6);
  EXPECT_EQ(Living(group), 3);
  EXPECT_EQ(ClipOf(first), "Tank_Battle_die");
  EXPECT_TRUE(PassUntil([&] { return !first->Owner()->ActiveSelf(); }, 5));

  TakeCalls();
  group.OnHit(nullptr, 999);
  EXPECT_EQ(Living(group), 0);
  EXPECT_THAT(TakeCalls(), ElementsAre("UpdateUIHP false -29"));

  Red(1).OnHit(Red(1).mModelList[0], 0);
  EXPECT_EQ(Living(Red(1)), 2) << "one soldier has two models, and nobody is hurt";

  for (const auto& model : Red(2).mModelList) Red(2).OnHit(model, 125);
  EXPECT_EQ(std::tuple(Red(2).iCurrentUnitNum, Living(Red(2))), std::tuple(1, 1))
      << "or nobody could hit them";
  Red(2).OnHit(nullptr, 1);
  EXPECT_EQ(Living(Red(2)), 0);

  Red(4).OnHit(Red(4).mModelList[0], 9);
  EXPECT_EQ(Living(Red(4)), 2) << "traps fall only together";
  Red(4).OnHit(nullptr, 1);
  EXPECT_EQ(Living(Red(4)), 0);
}

TEST_F(GroupTest, AddsReinforcementsToWhatIsLeft) {
  Begin({}, {{tank, 40}, {infantry, 10}, {mecha, 1000}});
  Red(0).OnHit(nullptr, 5);
  field->CreateReinForceGroup(true, Asset({{tank, 25}, {trap, 3}}));
  EXPECT_EQ(std::tuple(Red(0).lTotalUnitNum, Red(0).iCurrentUnitNum, Living(Red(0))), std::tuple(60, 60, 6));

  Red(1).CreateUIInfo();
  Red(1).OnHit(nullptr, 10);
  Pass(0.1f);
  field->CreateReinForceGroup(true, Asset({{infantry, 30}}));
  Red(1).OnHit(Red(1).RandomTarget(), 1);
  EXPECT_EQ(Living(Red(1)), 2) << "it was beaten, and is whole again";
  EXPECT_EQ(Red(1).mUIInfoText->UnitNum->Content(), "29/30");

  Red(2).OnHit(nullptr, 1000);
  field->CreateReinForceGroup(true, Asset({{mecha, 1000}}));
  EXPECT_EQ(Living(Red(2)), 8) << "where the first ones stood";
}

TEST_F(GroupTest, ShowsItsLossesOnItsPanels) {
  Begin({}, {{tank, 200}});
  Red(0).OnHit(nullptr, 10);
  field->CreateDefenseGroupInfo();
  EXPECT_FALSE(Red(1).mUIInfo);
  Red(0).OnHit(nullptr, 25);
  Red(0).OnHit(nullptr, 15);
  EXPECT_EQ(Red(0).mUIInfo->Slider->Value(), 0.75f);
  const engine::Transform& numbers = *Red(0).mUIInfoText->FloatStart;
  ASSERT_EQ(numbers.ChildCount(), 1) << "two hits at once would cover each other";
  EXPECT_EQ(numbers.ChildAt(0)->Get<engine::Text>()->Content(), "-40");
  Pass(1.2f);
  EXPECT_EQ(numbers.ChildCount(), 0);
  Red(0).CreateUIInfo();
  EXPECT_EQ(Red(0).mUIInfoText->UnitNum->Content(), "200/200");
}

TEST_F(GroupTest, MarchesAroundEachOtherAndARock) {
  LC_RTSBattleManager& battle = Begin({{tank, 60}}, {{tank, 60}}, R"({
    "components": [{"$class": "ObstacleCollect"}],
    "children": [{"transform": {"LocalPosition": [4, 0, 0], "LocalAngles": [0, 90, 0]},
                  "components": [{"$class": "BoxCollider", "Size": [4, 2, 12]}]}]})");
  LC_BattleGroup::Models all = Blue(0).mModelList;
  all.insert(all.end(), Red(0).mModelList.begin(), Red(0).mModelList.end());
  Order(Blue(0), MoveCommand({4, 0, 30}));
  Order(Red(0), MoveCommand({4, 0, -30}));
  Pass(1);
  battle.SetPause(true);
  Pass(0.05f);
  const Vector3 held = PlaceOf(all[0]);
  Pass(1);
  EXPECT_EQ(PlaceOf(all[0]), held);
  battle.SetPause(false);

  for (int frame = 0; frame < 200; ++frame) {
    Pass(0.05f);
    for (const auto& model : all) {
      ASSERT_FALSE(std::abs(PlaceOf(model).x - 4) < 6.5f && std::abs(PlaceOf(model).z) < 2.5f);
      for (const auto& other : all)
        ASSERT_TRUE(model == other || Distance(PlaceOf(model), PlaceOf(other)) > 1.6f);
    }
  }
  for (const auto& model : Blue(0).mModelList) EXPECT_THAT(PlaceOf(model), IsNear({4, 0, 30}, 6));
  Order(Blue(0), IdleCommand());
  EXPECT_EQ(ClipOf(all[0]), "Tank_Battle_idle");
}

TEST_F(GroupTest, LeavesItsDeadWhereTheyFell) {
  Begin({{tank, 10}}, {{tank, 1}});
  const Ref<LC_BattleUnitBase> model = Blue(0).mModelList[0];
  Order(Blue(0), MoveCommand({0, 0, 90}));
  Pass(1);
  model->Dead();
  model->MoveTo({0, 0, 90});
  Pass(0.1f);
  const Vector3 grave = PlaceOf(model);
  Blue(0).mModelList[0]->MoveTo(grave);
  Pass(5);
  EXPECT_THAT(PlaceOf(Blue(0).mModelList[0]), IsNear(grave, 0.1f)) << "it is in nobody's way";
  Blue(0).mModelList[0]->MoveTo({0, 0, 90});
  Pass(2);

  Blue(0).Reset();
  for (int i = 0; i < 2; ++i) Blue(0).Add(Asset({{tank, 10}}).units[0]);
  Blue(0).CreateGroupAllUnit();
  Pass(0.1f);
  EXPECT_EQ(Living(Blue(0)), 4);
  const auto placeOf = [&](int i) { return Blue(0).mModelList[i]->GetTransform().Parent(); };
  EXPECT_NE(placeOf(2), placeOf(1)) << "the new ones stand beside those that are used again";
  EXPECT_THAT(PlaceOf(model), IsNear(grave, 0.1f));
}

TEST_F(GroupTest, TellsADeathFromOtherClipsOfASoldier) {
  UnitRow(tank).HighBattleResName = "soldier";
  Offer(PrefabType::PT_ART_CHARACTER_ARMS, "soldier_Blue",
        R"({"model": {"$asset": "Tank", "bundle": "tank_detail.bd"},
    "components": [{"$class": "BakedClipPlayer", "NamePrefix": "soldier_"}]})");
  Begin({{tank, 1}}, {{mecha, 1}});
  const Ref<LC_BattleUnitBase> model = Blue(0).mModelList[0];
  model->Dead();
  model->Get<Rts_MeshAnim>()->PlayForce(0, SpriteAnimation::idle, WrapMode::Once);
  Pass(6);
  EXPECT_TRUE(model->Owner()->ActiveSelf());
}

TEST_F(GroupTest, FiresAfterItsCooldownAndADelay) {
  SetConfig(188, "4 1 15 4");
  Begin({{tank, 1}}, {{tank, 1}});
  LC_BattleUnitBase &model = *Blue(0).mModelList[0], *target = Red(0).mModelList[0];
  int hits = 0;
  const auto attack = [&] { return model.Attack(target, [&] { ++hits; }, {}); };
  EXPECT_FALSE(attack()) << "the game is younger than the cooldown";
  Pass(4);
  EXPECT_TRUE(attack());
  EXPECT_FALSE(attack());
  EXPECT_EQ(hits, 0);
  EXPECT_TRUE(PassUntil([&] { return hits == 1; }, 2.1f));
  EXPECT_EQ(ClipOf(&model), "Tank_Battle_attack");
  EXPECT_TRUE(PassUntil([&] { return ClipOf(&model) == "Tank_Battle_idle"; }, 3));

  model.SetTarget(target);
  EXPECT_FALSE(model.IsForceAttack());
  Pass(8);
  EXPECT_TRUE(model.IsForceAttack()) << "out of range, but it has waited long enough";
}

TEST_F(GroupTest, ClosesInAndDealsItsRoundAsTheShotsLand) {
  Begin({{tank, 300}}, {{tank, 60}, {infantry, 60}});
  Order(Blue(0), FireCommand(&Red(0), 25));
  Pass(3);
  EXPECT_EQ(Red(0).iCurrentUnitNum, 60);
  EXPECT_FALSE(Blue(0).IsAttackFinish());
  ASSERT_TRUE(PassUntil([&] { return Blue(0).IsAttackFinish(); }));
  EXPECT_EQ(Red(0).iCurrentUnitNum, 35);
  Pass(3);
  for (const auto& model : Blue(0).mModelList) EXPECT_LT(model->DistanceWithTarget(), 20);

  Order(Blue(0), FireCommand(&Red(0), 0));
  EXPECT_TRUE(Blue(0).IsAttackFinish());
  Order(Blue(0), FireCommand(&Red(0), INT32_MAX));
  ASSERT_TRUE(PassUntil([&] { return Blue(0).IsAttackFinish() && Red(0).mModelList.empty(); }));
  Pass(3);
  EXPECT_EQ(Blue(0).mModelList[0]->Target()->Group(), &Red(1)) << "the next in order";
}

TEST_F(GroupTest, FiresFromAfarWhenItCannotCloseIn) {
  SetConfig(188, "0 1 15 4");  // it can't walk
  Begin({{tank, 10}}, {{tank, 60}});
  Order(Blue(0), FireCommand(&Red(0), 10));
  Pass(5);
  EXPECT_EQ(Blue(0).mModelList[0]->LastFireTime, 0);
  EXPECT_TRUE(PassUntil([&] { return Blue(0).IsAttackFinish(); }));
}

TEST_F(GroupTest, HaltsOnceNoEnemyIsLeft) {
  Begin({{tank, 10}}, {{tank, 60}});
  Order(Blue(0), FireCommand(&Red(0), 10));
  Pass(0.5f);
  Red(0).OnHit(nullptr, 60);
  Pass(0.2f);
  for (const auto& model : Blue(0).mModelList) EXPECT_EQ(ClipOf(model), "Tank_Battle_idle");
}

TEST_F(GroupTest, TurnsToEachNewTarget) {
  Begin({{tank, 10}, {plane, 10}}, {{tank, 60}, {infantry, 60}, {mecha, 60}, {plane, 60}});
  for (const int32_t id : {0, 3}) {
    LC_BattleGroup &group = Blue(id), &first = Red(id == 0 ? 0 : 2), &second = Red(id == 0 ? 1 : 3);
    const auto hasFired = [&] {
      return std::ranges::any_of(group.mModelList, [](const auto& model) { return model->LastFireTime > 0; });
    };
    Order(group, FireCommand(&first, 20));
    ASSERT_TRUE(PassUntil(hasFired));
    EXPECT_EQ(first.iCurrentUnitNum, 60) << "the shot is in the air";
    for (const int64_t left : {40, 20}) {
      Order(group, FireCommand(&second, 20));
      ASSERT_TRUE(PassUntil([&] { return group.IsAttackFinish(); }));
      EXPECT_EQ(std::tuple(first.iCurrentUnitNum, Living(first)), std::tuple(40, 5));
      EXPECT_EQ(second.iCurrentUnitNum, left);
    }
  }
}

TEST_F(GroupTest, MarchesWhereItWasSentLast) {
  Begin({{tank, 10}, {plane, 10}}, {{tank, 60}});
  const Vector3 west(-20, 0, 0), east(20, 0, 0);
  for (const int32_t id : {0, 3}) {
    LC_BattleGroup& group = Blue(id);
    const auto isAt = [&](const Vector3& goal) {
      return [&group, goal] {
        const engine::Component* part = &group;
        if (group.GroupType != UT_Helper::UnitType::ePlane) part = group.mModelList[0];
        return Distance(PlaceOf(part), goal) < 2;
      };
    };
    Order(group, MoveCommand(west));
    Pass(0.5f);
    Order(group, MoveCommand(east));
    EXPECT_TRUE(PassUntil(isAt(east), 20)) << "on its way";
    Order(group, MoveCommand(west));
    EXPECT_TRUE(PassUntil(isAt(west), 20)) << "arrived";
    Order(group, FireCommand(&Red(0), 10));
    ASSERT_TRUE(PassUntil([&] { return group.IsAttackFinish(); }));
    Order(group, MoveCommand(east));
    EXPECT_TRUE(PassUntil(isAt(east), 20)) << "its target still in range";
  }
}

TEST_F(GroupTest, FinishesItsRoundWhenBeaten) {
  Begin({{tank, 10}, {plane, 10}}, {{tank, 60}});
  for (const int32_t id : {0, 3}) {
    Order(Blue(id), FireCommand(&Red(0), 20));
    Pass(0.2f);
    Blue(id).OnHit(nullptr, 10);
    Pass(0.2f);
    EXPECT_TRUE(Blue(id).IsAttackFinish());
  }
  EXPECT_EQ(Red(0).iCurrentUnitNum, 20);
}

TEST_F(GroupTest, FiresAVolleyFromWhereItStands) {
  Begin({{tank, 300}}, {{tank, 300}});
  Blue(0).Fire(&Red(0), 101);
  EXPECT_GT(Red(0).iCurrentUnitNum, 295);
  Pass(0.6f);
  EXPECT_EQ(Red(0).iCurrentUnitNum, 199);
}

TEST_F(GroupTest, FliesToAPointAndLoopsAroundItsTarget) {
  LC_RTSBattleManager& battle = Begin({{plane, 60}}, {{tank, 300}});
  LC_BattleGroup& planes = Blue(3);
  Order(planes, MoveCommand({60, 0, 10}));
  Pass(0.5f);
  battle.SetPause(true);
  Pass(0.05f);
  const Vector3 held = PlaceOf(&planes);
  Pass(1);
  EXPECT_EQ(PlaceOf(&planes), held);
  battle.SetPause(false);
  Pass(2);
  EXPECT_THAT(PlaceOf(&planes), IsNear({60, 0, 10}));
  EXPECT_EQ(planes.mStateMachine->CurrentStateType(), BattleGroup_State_Plane_Idle);

  for (const int64_t left : {270, 240}) {  // the second time after its loop was cut short
    Order(planes, FireCommand(&Red(0), 30));
    ASSERT_TRUE(PassUntil([&] { return planes.IsAttackFinish(); }));
    EXPECT_EQ(Red(0).iCurrentUnitNum, left);
    Pass(2);
    float flown = 0;
    for (int frame = 0; frame < 100; ++frame) {
      const Vector3 before = PlaceOf(&planes);
      Pass(0.05f);
      flown += Distance(before, PlaceOf(&planes));
      ASSERT_THAT(PlaceOf(&planes), IsNear({4, 0, 31}, 30));
    }
    EXPECT_GT(flown, 80);
    battle.RePlay();
  }
}

TEST_F(GroupTest, ApproachesWithoutSwaying) {
  Begin({{plane, 60}}, {{tank, 300}, {infantry, 300}});
  const engine::Transform& model = Blue(3).mModelList[0]->GetTransform();
  for (const int32_t target : {0, 1}) {
    Order(Blue(3), FireCommand(&Red(target), 30));
    Pass(0.1f);
    const Vector3 heading = model.Forward(), way = PlaceOf(&Red(target)) - PlaceOf(&Blue(3));
    EXPECT_THAT(heading, IsNear(way.Normalized(), 0.2f));
    for (int frame = 0; frame < 10; ++frame) {
      Pass(0.05f);
      ASSERT_EQ(model.Forward(), heading);
    }
  }
}

TEST_F(GroupTest, KeepsAWidgetOverAModel) {
  Begin({}, {{tank, 1}});
  auto& follow = Red(0).Owner()->Add<LC_BattleUnitFollow>();
  follow.CurrentCamera = field->RTSCamera;
  follow.rectTransform = engine::SceneObject::NewRect("Label").GetRect();
  follow.offset = {0, 7};
  Pass(0.05f);
  EXPECT_THAT(PlaceOf(follow.rectTransform),
              IsNear(engine::Screen::Current().Size() / 2 + follow.offset, 0.1f));
  Red(0).GetTransform().SetPosition({99, 0, 30});
  Pass(0.05f);
  EXPECT_FALSE(follow.rectTransform->Owner()->ActiveSelf());
}

}  // namespace
