#include <gmock/gmock.h>

#include "protocol/Battle.h"
#include "protocol/Player.h"
#include "server/Rules.h"
#include "support/BuildPaths.h"

namespace {

using namespace Protocol;

TEST(Campaign, OpensStageAfterStageAndPaysOnlyForFirstVictories) {
  constexpr int64_t now = 1'700'000'000;
  World world(BuildPaths::Package());
  Account& account = Rules::All().Enter(world, "Ann", now);
  ST_SimpleStartInfo_PB army;
  const auto metalFor = [&](const char* stage) {
    const auto before = account.Get<ST_CashAsset_PB>("as_resource")->cash1;
    Answer answer;
    Rules::All().Apply("challenge", {{{"mapid", stage}}, account, world, now, answer});
    const auto form = GamePBSerializer::Decode<ST_ResponForm_PB>(answer.Encode(0).substr(4));
    for (const auto& pair : form->valueList)
      if (pair->key == "ret")
        army =
            *GamePBSerializer::Decode<ST_AirShipChanllangeRet_PB>(*pair->value)->Replay->atkSimpleStartInfo;
    return account.Get<ST_CashAsset_PB>("as_resource")->cash1 - before;
  };
  EXPECT_EQ(metalFor("1002"), 0) << "it isn't open yet";
  EXPECT_EQ(metalFor("1001"), 200);
  EXPECT_EQ(metalFor("1002"), 400);
  EXPECT_EQ(metalFor("1003"), 0) << "a new player is too weak for it";
  EXPECT_EQ(metalFor("1001"), 0) << "it has paid";
  EXPECT_EQ(account.Get<ST_Statistics_PB>("as_sta")->power, army.allStartPower)
      << "the power that the player knows";
  uint64_t shown = 0, owned = 0;
  for (const auto& units : army.startUnitList) shown += units->unitCount;
  const auto troops = account.Get<ST_UnitAsset_PB>("as_unit");
  for (const auto& units : troops->units) owned += units->unitnum;
  EXPECT_EQ(shown, owned);

  const auto progress = account.Get<ST_Asset_MapList_PB>("as_maplist")->mapLists.at(0);
  EXPECT_EQ(progress->currentMapID, 1003);
  EXPECT_EQ(progress->chapters.at(0)->starBox->startNum, 3) << "a second victory brings no more stars";
}

}  // namespace
