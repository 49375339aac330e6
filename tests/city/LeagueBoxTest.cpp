// The alliance's treasure boxes in the city.
#include "city/CitySceneFixture.h"
#include "config/LC_DBManager.h"
#include "stores/AllStores.h"
#include "support/FillTable.h"
#include "world/alliance/LC_LeagueBoxManager.h"
#include "world/alliance/LC_LeagueBoxObject.h"

namespace {

using Box = Protocol::ST_LeagueBox_Item_PB;

struct LeagueBoxTest : CitySceneFixture {
  LeagueBoxTest() {
    Fill(LC_DBManager::Instance()->m_kCSVLeagueBox, {{.ID = 1, .BoxModel = "Box"}});
    Template(PrefabType::PT_ART_CITY, "Box").Add<LC_LeagueBoxObject>();
    Store<AS_League>()->m_kLeagueAsset.inLeague = true;
    time.SetServerTime(1000);
  }

  static void Have(std::initializer_list<Box> list) {
    Protocol::ST_Asset_LeagueBox_PB value;
    for (const Box& box : list) value.ownerBoxes.push_back(std::make_shared<Box>(box));
    NW_DataForm answer;
    answer.AddEntry("as_leaguebox", NW_Helper::SerializeInt32(0) + GamePBSerializer::Encode(value));
    Store<AS_LeagueBox>()->ParseResponData(answer);
  }

  LC_LeagueBoxManager& boxes = *LC_LeagueBoxManager::Instance();
};

TEST_F(LeagueBoxTest, ModelsFollowTheStore) {
  Have({{.id = 1, .typeId = 1, .posX = 5, .posY = 6},
        {.id = 2, .typeId = 1, .posX = 7, .posY = 6, .endTime = 900, .isHelped = true},
        {.id = 3, .typeId = 1, .posX = 9, .posY = 6, .endTime = 900}});
  EXPECT_EQ(InUse(PrefabType::PT_ART_CITY, "Box"), 2u) << "nobody has helped with the third in time";
  EXPECT_FALSE(city->CheckBuildingPosition(5, 6, 1, 1));
  Tap(7.5f, 6.5f);
  ASSERT_TRUE(city->CurSelectCityObject());

  boxes.GetBoxRewardCallback(2);
  EXPECT_FALSE(city->CurSelectCityObject());
  EXPECT_FALSE(boxes.GetLeagueBox(2));
  Have({});
  EXPECT_EQ(InUse(PrefabType::PT_ART_CITY, "Box"), 0u);
  EXPECT_TRUE(city->CheckBuildingPosition(5, 6, 1, 1));
}

TEST_F(LeagueBoxTest, OnlyASecondOpenBoxCosts) {
  Have({{.id = 1, .typeId = 1}, {.id = 2, .typeId = 1}});
  EXPECT_EQ(boxes.GetOpenBoxCost(2), 0);
  Have({{.id = 1, .typeId = 1, .endTime = 2000}, {.id = 2, .typeId = 1}});
  EXPECT_EQ(boxes.GetOpenBoxCost(1), 0);
  EXPECT_EQ(boxes.GetOpenBoxCost(2), 100);
  Fill(LC_DBManager::Instance()->m_kCSVGameConfig, {{.ID = 164, .ValueInt = 35}});
  EXPECT_EQ(boxes.GetOpenBoxCost(2), 35);
}

}  // namespace
