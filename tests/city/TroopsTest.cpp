/*
 * Checks how an army is turned into figures in the city: those that stand in formation and those
 * that walk in after a regroup. Own replaces the stored army, and PlayMoveSolider on the manager
 * sends walkers off. Both kinds of figure come from the same templates and are told apart by their
 * parent node. While somebody walks, the standing formation is held back, so the order of these
 * calls and the time passed between them decide what is seen.
 */
#include "city/CitySceneFixture.h"
#include "city/troops/RegroupManager.h"
#include "city/troops/SoliderMove.h"
#include "protocol/Common.h"
#include "render/units/Rts_AnimationBase.h"
#include "stores/StoresFixture.h"

namespace {

using engine::Vector3;
using testing::ElementsAre;
using enum UT_PrefabPoolManager::PrefabType;

struct TroopsTest : CitySceneFixture {
  static constexpr int32_t weak = 1, strong = 2, unbuilt = 3, blockless = 4;
  using Units = std::vector<std::pair<uint32_t, uint64_t>>;

  TroopsTest() {
    // Coordinates are in ten-thousandths, so the corner is 60, 44 and the square measures 4 by 2.
    // A gap of 1 between two blocks leaves each (4 - 1) / 2 = 1.5 wide; its two cells are 0.75
    // apart in x and 1 in z, and the next block starts 2.5 further on.
    const auto tank = [](int32_t id, const char* model, const char* blocks = "2 1",
                         const char* cells = "2 2") {
      CF_UnitConfig::DataEntry row{.ID = id};
      row.Type = 110;
      // The level follows the id, which makes strong outrank weak.
      row.UnitLevel = id;
      row.HighBattleResName = model;
      row.SquareCoordinate = "600000 440000 40000 20000";
      row.MatrixNumber = blocks;
      row.MiniMatrixNumber = cells;
      row.MiniMatrixSpacing = "10000 0";
      // Each entry is figures, from, to: a count up to 100 shows two figures, and 101 to 200 shows
      // five.
      row.DisplayNumber = "2 1 100|5 101 200";
      row.CollectNumber = "2 1 100";
      row.InletCoordinate = "30 22";
      row.SquareZoom = row.ModelZoom = 10000;
      return row;
    };
    Fill(LC_DBManager::Instance()->m_kCSVUnitConfig,
         {tank(weak, "Weak"), tank(strong, "Strong"), tank(unbuilt, "None"),
          tank(blockless, "Weak", "0 0", "0 0")});
    // The row says Weak, but the prefab asked for is Weak_Blue. There is none for the unit called
    // None.
    for (const char* name : {"Weak_Blue", "Strong_Blue"}) Template(PT_ART_CHARACTER_ARMS, name);
    Template(PT_LOGIC, "SoliderMover").Add<SoliderMove>();
  }

  static std::shared_ptr<Protocol::ST_UnitAsset_PB> Asset(const Units& units) {
    const auto asset = std::make_shared<Protocol::ST_UnitAsset_PB>();
    for (const auto& [id, count] : units)
      asset->units.push_back(One(Protocol::ST_Unit_PB{.unitid = id, .unitnum = count}));
    return asset;
  }
  static void Own(const Units& units) {
    NW_DataForm answer;
    answer.AddEntry("as_unit", NW_Helper::SerializeInt32(0) + GamePBSerializer::Encode(*Asset(units)));
    Store<AS_Unit>()->ParseResponData(answer);
  }
  // Of the figures below that node, from the formation's corner.
  static std::vector<Vector3> Places(engine::Transform& node) {
    std::vector<Vector3> places;
    // Looks at direct children only, so walkers below the city itself are not mixed with those
    // standing below its main node.
    for (engine::Transform* child : node.Children())
      if (child->Get<Rts_AnimationBase>()) places.push_back(child->Position() - Vector3(60, 0, 44));
    return places;
  }
  std::vector<Vector3> Standing() { return Places(city->m_kMainCityNode->GetTransform()); }
  std::vector<Vector3> Walking() { return Places(city->GetTransform()); }
  void Pass(float seconds) {
    for (float time = 0; time < seconds; time += 0.1f) app.Step(0.1f);
  }

  RegroupManager& troops = *RegroupManager::Instance();
};

TEST_F(TroopsTest, ShowsTheStrongestUnitForTheWholeCount) {
  Own({{weak, 100}});
  EXPECT_EQ(InUse(PT_ART_CHARACTER_ARMS, "Weak_Blue"), 2u);
  // 150 units fall into the second range, so five strong figures stand there, although only 50 of
  // the units are strong.
  Own({{weak, 100}, {strong, 50}});
  EXPECT_EQ(InUse(PT_ART_CHARACTER_ARMS, "Weak_Blue"), 0u);
  EXPECT_THAT(Standing(), ElementsAre(Vector3(-1, 0, 0), Vector3(-0.25f, 0, 0), Vector3(-1, 0, 1),
                                      Vector3(-0.25f, 0, 1), Vector3(1.5f, 0, 0)));
  Own({{strong, 50}});
  EXPECT_THAT(Standing(), ElementsAre(Vector3(-1, 0, 0), Vector3(-0.25f, 0, 0)));
  // Zero blocks and cells count as one each, which puts the second figure a full depth of 2 behind
  // the first.
  Own({{blockless, 1}});
  EXPECT_THAT(Standing(), ElementsAre(Vector3(-1, 0, 0), Vector3(-1, 0, 2)));
}

TEST_F(TroopsTest, GrowsOnceTheLastSoldierHasArrived) {
  Own({{weak, 100}});
  troops.PlayMoveSolider({60, 0, 45}, Asset({{weak, 50}}));
  Own({{weak, 150}});
  Pass(0.3f);
  EXPECT_THAT(Walking(), ElementsAre(Vector3(0, 0, 1))) << "a tank turns before it drives";
  Pass(1.5f);
  EXPECT_EQ(Walking().size(), 2u);
  // The store already says 150, yet two figures must stay until the last walker is gone. The limit
  // of 100 frames keeps a walker that doesn't arrive from hanging the test.
  for (int frame = 0; frame < 100 && !Walking().empty(); ++frame) {
    ASSERT_EQ(Standing().size(), 2u);
    app.Step(0.1f);
  }
  EXPECT_EQ(Standing().size(), 5u);
  EXPECT_EQ(InUse(PT_LOGIC, "SoliderMover"), 0u);
}

TEST_F(TroopsTest, LocksOnlyWhileSomebodyWalks) {
  // Nobody walks for an empty list, two kinds of unit at once, a model without a prefab, a count
  // of zero or an id without a row. A lock taken here would have no walker to end it.
  for (const Units& units :
       {Units{}, Units{{weak, 1}, {strong, 1}}, Units{{unbuilt, 1}}, Units{{weak, 0}}, Units{{99, 1}}}) {
    troops.PlayMoveSolider({}, Asset(units));
    EXPECT_FALSE(troops.IsRegroupLocked);
  }
  Pass(2);
  EXPECT_EQ(InUse(PT_LOGIC, "SoliderMover"), 0u);

  troops.PlayMoveSolider({}, Asset({{weak, 1}}));
  EXPECT_TRUE(troops.IsRegroupLocked);
  troops.OnSceneHide();
  Pass(2);
  EXPECT_TRUE(Walking().empty());
  // The new army shows at once, so hiding the scene has ended the hold as well as the walk.
  Own({{weak, 1}});
  EXPECT_EQ(Standing().size(), 2u);
}

}  // namespace
