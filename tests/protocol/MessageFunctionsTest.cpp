/*
 * Feeds handmade messages to the helper functions that read times, marches, amounts, map entries,
 * reports and group numbers. Much of the input lacks members or sits at the end of its range, and
 * the helpers must give a defined answer there instead of failing or wrapping around. The tests
 * share no state and can run in any order.
 */
#include <gmock/gmock.h>

#include "protocol/Amounts.h"
#include "protocol/Groups.h"
#include "protocol/Lists.h"
#include "protocol/Marches.h"
#include "protocol/Spy.h"
#include "protocol/Times.h"
#include "protocol/WorldEntries.h"

using namespace Protocol;
using testing::ElementsAre;

namespace {

constexpr uint64_t kMax = UINT64_MAX;

// The quadruples are held by pointer, and comparing those would compare addresses. The numbers
// come in the order X, Y, Z, W.
std::vector<std::vector<int32_t>> Numbers(const Quadruples& quadruples) {
  std::vector<std::vector<int32_t>> numbers;
  for (const auto& q : quadruples) numbers.push_back({q->X, q->Y, q->Z, q->W});
  return numbers;
}

}  // namespace

TEST(MessageTimes, NeverWrapAround) {
  EXPECT_EQ(Later(1000, 60), 1060u);
  // In plain 64-bit arithmetic this sum would be 9, a time long past.
  EXPECT_EQ(Later(kMax, 10), kMax);
  EXPECT_EQ(SecondsUntil(1060, 1000), 60u);
  // A moment already past gives 0; the unsigned difference would be close to 2 to the 64.
  EXPECT_EQ(SecondsUntil(1000, 1060), 0u);
}

TEST(MessageValues, MarchesWithAndWithoutTheirLists) {
  ST_GlobalActionEntry_PB march;
  // An index beyond the list gives 0, so a march without details reads like one whose details are
  // 0.
  EXPECT_EQ(Detail(march.details, 0), 0u);
  EXPECT_EQ(Detail(std::vector<int32_t>{5, -6}, 1), -6);
  EXPECT_EQ(Side(nullptr), 0);
  EXPECT_EQ(Side(std::make_shared<ST_Vector2Int_PB>(ST_Vector2Int_PB{.X = 3})), 3);

  // Entries are split at "|". One whose value is no number is passed over, so "collectspeed=x"
  // yields to the later 3. A name without a value, a second "=" or "nan" gives 0, so no caller has
  // to calculate with a NaN.
  for (const auto& [text, speed] : {std::pair("a=1|collectspeed=2.5", 2.5f),
                                    {"collectspeed=x|collectspeed=3", 3.0f},
                                    {"collectspeed", 0.0f},
                                    {"collectspeed=1=2|", 0.0f},
                                    {"collectspeed=nan", 0.0f}})
    EXPECT_EQ(AppendedNumber(text, "collectspeed"), speed) << text;

  // The second argument goes into oriActionType. If that is an attack, a garrison still counts as
  // attacking and keeps its line; with garrison in both the line is hidden.
  const auto type = [](ActionType now, ActionType before) {
    return ST_GlobalActionEntry_PB{.actiontype = static_cast<uint32_t>(now),
                                   .stage = static_cast<uint32_t>(MapStageType::MST_WORKING),
                                   .oriActionType = static_cast<uint32_t>(before)};
  };
  const ActionType attack = ActionType::AT_WORLDMAP_ATTCK, garrison = ActionType::AT_WORLDMAP_GARRISON;
  EXPECT_TRUE(IsAttacking(type(attack, attack)));
  EXPECT_TRUE(IsAttacking(type(garrison, attack)));
  EXPECT_FALSE(IsAttacking(type(garrison, garrison)));
  EXPECT_TRUE(HidesLine(type(garrison, garrison)));
  EXPECT_FALSE(HidesLine(type(garrison, attack)));
}

TEST(MessageValues, AmountsAsQuadruples) {
  const ST_CashAsset_PB amounts{.cash1 = 100, .cash3 = kMax, .cash100 = 7, .cash6 = 6};
  // Each quadruple is 1, the number of the cash, 0 and the amount. Amounts of 0 are left out, kMax
  // is cut to INT32_MAX, and the order is that of the numbers, so 6 comes before 100 although
  // cash100 is declared first.
  EXPECT_THAT(Numbers(ToQuadruples(amounts)),
              ElementsAre(ElementsAre(1, 1, 0, 100), ElementsAre(1, 3, 0, INT32_MAX), ElementsAre(1, 6, 0, 6),
                          ElementsAre(1, 100, 0, 7)));
  const auto full =
      std::make_shared<ST_Market_PB>(ST_Market_PB{.resource = std::make_shared<ST_CashAsset_PB>(amounts)});
  // The market without a resource adds nothing. Of the same four amounts only cash1 and cash3 come
  // back, so RewardsOf doesn't pass on all that ToQuadruples lists.
  EXPECT_THAT(Numbers(RewardsOf({std::make_shared<ST_Market_PB>(), full})),
              ElementsAre(ElementsAre(1, 1, 0, 100), ElementsAre(1, 3, 0, INT32_MAX)));
}

TEST(MessageValues, WorldEntriesWithAbsentMembers) {
  // 6 is 2 + 4, two flags at once; the checks below find Bootcap and Burning in it. Without its
  // dataEntry the entry is no main city, whatever its status.
  ST_WorldDataSimpleInfo_PB entry{.status = 6};
  EXPECT_FALSE(IsMainCity(entry));
  entry.dataEntry = std::make_shared<ST_Vector4Int_PB>(ST_Vector4Int_PB{.Y = 100001, .Z = 3});
  EXPECT_TRUE(IsMainCity(entry));
  EXPECT_EQ(EntryLevel(entry), 3);
  EXPECT_TRUE(Has(entry, WorldDataStatus::WDS_Bootcap) && Has(entry, WorldDataStatus::WDS_Burning));
  EXPECT_FALSE(Has(entry, WorldDataStatus::WDS_Delete));
  EXPECT_EQ(SnapshotID({.simpleEntry = std::make_shared<ST_WorldDataSimpleInfo_PB>(entry)}), std::nullopt);
}

TEST(MessageValues, OfReportsWithOneIdTheLastCounts) {
  std::vector<std::shared_ptr<ST_BaseEarlyWarningReport_PB>> reports;
  // Id 5 comes with type 1 and later with type 3. Two reports remain, and 5 is found with 3.
  for (const auto& [id, type] : {std::pair(5, 1), {6, 2}, {5, 3}}) {
    reports.push_back(std::make_shared<ST_BaseEarlyWarningReport_PB>());
    reports.back()->gActionID = static_cast<uint64_t>(id);
    reports.back()->actionType = static_cast<uint32_t>(type);
  }
  const auto filed = FileBy(&ST_BaseEarlyWarningReport_PB::gActionID, reports);
  EXPECT_EQ(filed.Size(), 2u);
  EXPECT_EQ((*filed.Find(uint64_t{5}))->actionType, 3u);
}

TEST(MessageValues, GroupsWithoutTheirMarkers) {
  // The numbers at the ends, such as 0 and 100 for buildings, 200 and 299 for mines or 400 and 404
  // for war cities, stand outside their groups.
  EXPECT_TRUE(IsBuilding(1) && !IsBuilding(0) && !IsBuilding(100));
  EXPECT_TRUE(IsTroop(140) && !IsTroop(199) && IsTrap(210));
  EXPECT_TRUE(IsMine(201) && !IsMine(200) && !IsMine(299));
  EXPECT_TRUE(IsWarCity(401) && IsWarCity(403) && !IsWarCity(404) && !IsWarCity(400));
}
