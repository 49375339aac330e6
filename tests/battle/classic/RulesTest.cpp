#include "battle/classic/ClassicFixture.h"
#include "battle/classic/rules/LC_BattleHelper.h"
#include "net/NW_DataForm.h"
#include "protocol/Attribute.h"
#include "protocol/GamePBSerializer.h"
#include "stores/player/AS_Attribute.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Rules = LC_BattleHelper;

struct RulesTest : ClassicFixture {
  static constexpr uint32_t battleTank = 3101002;

  RulesTest() {
    currentStore<AS_Attribute> = attributes.get();
    for (const auto& [row, value] :
         {std::pair(147, "0.5"), {148, "1"}, {149, "1"}, {150, "30"}, {151, "1000"}})
      SetConfig(row, value);
    for (const auto& [id, level] : {std::pair(tank, 1), {battleTank, 2}}) {
      UnitRow(id).Attack = UnitRow(id).Defense = 10 * level;
      UnitRow(id).Hp = 50 * level;
    }
  }
  static Rules::Square Tanks(const Troops& troops) { return Rules::GenBattleUnitsInfo(Asset(troops))[0]; }

  engine::Owned<AS_Attribute> attributes = NewStore<AS_Attribute>();
};

TEST_F(RulesTest, TakesLossesStackByStackAndRoundsThemUp) {
  const Rules::Square square = Tanks({{tank, 10}, {battleTank, 5}});
  const std::pair<double, Troops> cases[] = {{-5, {{tank, 0}}},
                                             {51, {{tank, 2}}},
                                             {100.000001, {{tank, 2}}},  // in single precision
                                             {500, {{tank, 10}, {battleTank, 0}}},
                                             {1e30, {{tank, 10}, {battleTank, 5}}}};
  for (const auto& [damage, losses] : cases)
    EXPECT_EQ(TroopsOf(*Rules::ReduceSquareUnits(square, damage, false)), losses) << damage;
}

TEST_F(RulesTest, CountsDamageWithRestraintAndThePlayersBonuses) {
  UnitRow(tank).Restrain = "0.1|1";
  const Rules::Square square = Tanks({{tank, 100}});
  EXPECT_NEAR(Rules::CountAttack(square, false, 0), 10 * 10, 1e-4);
  EXPECT_NEAR(Rules::CountDefense(square, false, 110), 0.25 + 0.1, 1e-6);
  EXPECT_THAT(TroopsOf(*Rules::CountDamage(square, square, 110, 1, false)), ElementsAre(std::pair(tank, 3)));
  EXPECT_THAT(TroopsOf(*Rules::CountDamage(square, square, 110, 2, false)), ElementsAre(std::pair(tank, 2)));

  using enum Protocol::AtttibuteType;
  EXPECT_THAT(Rules::GetAttackBuff(220, false), ElementsAre(AttackTrap, GroupAttack, MonAttack, AttackATK));
  EXPECT_THAT(Rules::GetDefenseBuff(220, true), ElementsAre(GroupDefense, AttackDEF));
  EXPECT_THAT(Rules::GetHpBuff(130, true), ElementsAre(HPJijia, GroupHP, AttackHP));
  Protocol::ST_AttributeList_PB bonuses;
  const auto bonus = bonuses.list.emplace_back(std::make_shared<Protocol::ST_Attribute_PB>());
  bonus->type = static_cast<uint32_t>(AttackTank);
  bonus->value = 5000;
  NW_DataForm answer;
  answer.AddEntry("as_attr", std::string("\0\0\0\1", 4) + GamePBSerializer::Encode(bonuses));
  attributes->ParseResponData(answer);
  EXPECT_NEAR(Rules::CountAttack(square, false, 0), 150, 1e-4);
  EXPECT_NEAR(Rules::CountAttack(square, true, 0), 100, 1e-4) << "the attacker is not the player";
}

TEST_F(RulesTest, AddsAndSubtractsAssets) {
  auto asset = Asset({{1, 5}, {2, 0}, {1, 7}});
  auto other = Asset({{3, 1}, {1, 1}, {3, 2}});
  Rules::CombineUnitAsset(asset, other);
  EXPECT_EQ(TroopsOf(asset), (Troops{{1, 8}, {2, 0}, {3, 3}}));
  Rules::DeleteUnitAsset(asset, Asset({{1, 99}, {3, 2}, {3, 1}, {4, 1}}));
  EXPECT_EQ(TroopsOf(asset), (Troops{{3, 2}}));

  UnitRow(trap).Type = 210;
  UnitRow(mecha).Type = 199;
  UnitRow(plane).Type = 300;
  const auto mixed = Asset({{tank, 1}, {infantry, 0}, {mecha, 2}, {plane, 3}, {trap, 4}, {9, 5}});
  EXPECT_EQ(TroopsOf(*Rules::CreateUnitAsset(mixed, true)), (Troops{{tank, 1}, {plane, 3}}));
  EXPECT_EQ(TroopsOf(*Rules::CreateUnitAsset(mixed, false)), (Troops{{trap, 4}}));

  Rules::Square square = Tanks({{tank, 3}, {tank, 4}});
  Rules::DeleteUnits(square, Asset({{tank, 6}}));
  EXPECT_TRUE(Rules::CheckSquareHaveUnits(square));
  Rules::DeleteUnits(square, Asset({{tank, 6}}));
  EXPECT_FALSE(Rules::CheckSquareHaveUnits(square));
}

TEST_F(RulesTest, LocksTheDefendersInAShape) {
  Begin({{tank, 10}}, {{tank, 61}, {infantry, 10}});  // tanks at x = 0, 3, 6, 9 and, one row back, 0, 3
  const auto lock = [](const engine::Vector3& center, float yaw, int32_t shape, int32_t range) {
    Rules::Units locked;
    return TroopsOf(*Rules::LockTargetInShape(Asset({{1, 2}}), center, engine::Quaternion::Euler({0, yaw, 0}),
                                              shape, range, locked));
  };
  EXPECT_EQ(lock({0, 99, 30}, 0, Rules::SHAPE_CIRCLE, 3), (Troops{{tank, 3 * 11}}));
  EXPECT_EQ(lock({9, 0, 30}, 90, Rules::SHAPE_RECT, 1025), (Troops{{tank, 4 * 11}, {infantry, 5}}));
  EXPECT_EQ(lock({}, 0, Rules::SHAPE_ALL, 0), (Troops{{1, 2}}));
  EXPECT_THAT(lock({0, 0, 30}, 0, 4, 99), IsEmpty());
}

TEST_F(RulesTest, DelaysCallsOnlyInABattle) {
  int calls = 0;
  Rules::DelayFunc([&] { calls += 10; }, 0.1f);
  Begin({}, {{tank, 1}}).SetPlaySpeed(2);
  Rules::DelayFunc([&] { ++calls; }, 1);
  Pass(0.4f);
  EXPECT_EQ(calls, 0);
  Pass(0.2f);
  EXPECT_EQ(calls, 1);
}

}  // namespace
