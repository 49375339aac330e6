#include "city/BuildingsFixture.h"
#include "city/buildings/RD_Building_Base.h"
#include "city/titles/Bubbles.h"
#include "city/titles/UI_BuildingTitle.h"
#include "protocol/Item.h"
#include "protocol/World.h"
#include "render/effects/RD_Gfx.h"
#include "stores/world/AS_Radar.h"

namespace {

using engine::SceneObject;
using testing::Contains;
using testing::ElementsAre;
using testing::StartsWith;
using enum UT_PrefabPoolManager::PrefabType;

struct BuildingKinds : BuildingsFixture {
  BuildingKinds() {
    Template(PT_UI, "UI_BuildingActive").Add<UI_BuildingActive>();
    Template(PT_UI, "UI_BuildingMarketReceive").Add<UI_BuildingMarketReceive>();
    SceneObject& offers = Template(PT_UI, "UI_BuildingBlackMarket");
    offers.Add<UI_BuildingBlackMarket>().m_kMainNode = &offers.GetTransform();
  }
  ~BuildingKinds() override {
    for (const Building& building : made) engine::DestroyNow(building ? building->Owner() : nullptr);
  }

  static AS_Building::Entry Entry(int32_t level, bool isActive = true) {
    const auto entry = std::make_shared<AS_Building::DataEntry>();
    entry->m_iBuildingID = 9;
    entry->m_iBuildingTypeID = campType;
    entry->m_iBuildingLevel = level;
    entry->m_activated = isActive;
    return entry;
  }
  // The row of a type's first level.
  static CF_BuildingLevelUp::DataEntry& LevelOf(int32_t type) {
    return const_cast<CF_BuildingLevelUp::DataEntry&>(
        *LC_DBHelper::Instance()->GetBuildingLevelUpEntry(type, 1));
  }
  // Beside those of the scene.
  Building Make(const std::string& kind, const AS_Building::Entry& entry = Entry(1)) {
    made.push_back(
        dynamic_cast<LC_Building_Base*>(SceneObject::New(kind).Add(*engine::ClassInfo::Find(kind))));
    made.back()->Init(entry, true);
    return made.back();
  }
  static std::vector<int> Offers(const Building& building) {
    LC_Building_Base::ActionTypes types;
    building->GetValidActionTypeList(types);
    std::vector<int> numbers;
    for (const auto type : types) numbers.push_back(int(type));
    return numbers;
  }
  static void Warn(uint32_t actionType) {
    Protocol::ST_RadarAsset_PB radar;
    radar.radarList.push_back(std::make_shared<Protocol::ST_BaseEarlyWarningReport_PB>());
    radar.radarList.back()->actionType = actionType;
    Tell("as_radar", radar);
  }

  std::vector<Building> made;
};

TEST_F(BuildingKinds, EachOffersItsActions) {
  const struct {
    std::string kind;
    std::vector<int> offers;
    std::vector<Job> jobs{};
    int32_t level = 1;
    bool isActive = true;
  } cases[] = {{"Base", {1, 2}},
               {"Base", {1}, {}, 2},
               {"Base", {1003}, {{1, 1, 9}}, 0},
               {"AirPlane", {1047}},
               {"AirPlane", {1003}, {{1, 2, 9}}, 1, false},
               {"Barracks", {1, 1003, 201, 1003}, {{1, 2, 9}, {2, 208, 9}}},
               {"Barracks", {}, {}, 0},
               {"CureCenter", {1, 2, 352}},
               {"CureCenter", {1, 2, 1003}, {{1, 203, 2}}},
               {"DefenseCenter", {1, 2, 204, 1003}, {{1, 204, 9}}},
               {"DrawCard", {}, {{1, 1, 9}}, 0},
               {"Embassy", {1, 2, 1002}},
               {"EquipFactory", {1, 2, 1003}, {{1, 601, 9}}},
               {"EventHub", {1034, 1043}},
               {"Forge", {1, 2, 205}, {{1, 205, 2}}},
               {"GemMine", {3}, {}, 1, false},
               {"GemMine", {1, 2, 351}},
               {"LeagueCenter", {1, 2, 405}},
               {"MainBase", {1, 2, 353}},
               {"Market", {1, 2, 409, 357}},
               {"Prison", {1, 2, 354}},
               {"ResearchCenter", {1, 2, 501, 1003}, {{1, 501, 9}}},
               {"StoreHouse", {1, 2, 207}},
               {"Wall", {1, 2, 204, 1003}, {{1, 204, 9}}}};
  Fill(LC_DBManager::Instance()->m_kCSVGameConfig, {{.ID = 159, .ValueInt = 1}, {.ID = 163, .ValueInt = 2}});
  for (const auto& [kind, offers, jobs, level, isActive] : cases) {
    RunJobs({});
    RunJobs(jobs);
    const Building building = Make("LC_Building_" + kind, Entry(level, isActive));
    EXPECT_EQ(Offers(building), offers) << kind;
    building->ReUse();
  }
  EXPECT_EQ(InUse(PT_UI, "UI_BuildingActive"), 0u) << "bubbles go back with their buildings";
}

TEST_F(BuildingKinds, AMineAsksForProductionUntilItIsAnswered) {
  Answer("actionstart", 4);
  network.m_eContentState = NetState::NS_NotContent;
  Make("LC_Building_Mine");
  Pass(1);
  network.m_eContentState = NetState::NS_Normal;
  Pass(13);
  Exchange("actionstart", 1);
  Pass(13);
  EXPECT_THAT(Sent("actionstart", 1), ElementsAre(StartsWith("buildingid=9&actiontype=350")));
}

TEST_F(BuildingKinds, TheGemMineOffersActivationToMembersOfAnAlliance) {
  const Building mine = Make("LC_Building_GemMine", Entry(1, false));
  EXPECT_EQ(InUse(PT_UI, "UI_BuildingActive"), 0u);
  Tell("as_league", Protocol::ST_LeagueAsset_PB{.inLeague = true});
  Pass(1);
  EXPECT_EQ(InUse(PT_UI, "UI_BuildingActive"), 1u);
  EXPECT_THAT(Offers(mine), ElementsAre());

  Answer("actionstart", 4);
  mine->SetData(Entry(1), true);
  Pass(12);
  EXPECT_TRUE(mine->IsInWorking());
  EXPECT_EQ(InUse(PT_UI, "UI_BuildingActive"), 0u);
  EXPECT_THAT(Sent("actionstart", 0), ElementsAre()) << "16 refreshes have counted 4 seconds";
  Pass(5);
  EXPECT_THAT(Sent("actionstart", 1), ElementsAre(StartsWith("buildingid=9&actiontype=350")));
}

TEST_F(BuildingKinds, ActivationIsCelebratedOnceTheNewModelIsThere) {
  constexpr const char* done = "FX_JianZaoWanCheng_2x2";
  Template(PT_GFX, done).Add<RD_Gfx>();
  const_cast<CF_BuildingLevelUp::DataEntry*>(LC_DBHelper::Instance()->GetBuildingLevelUpEntry(campType, 1))
      ->SpecModelRes = "Hall";
  const Building dock = Make("LC_Building_AirPlane", Entry(1, false));
  LoadModels();
  EXPECT_THAT(dock->GetMeshObject()->Name(), StartsWith("Hall"));
  dock->SetData(Entry(1), true);
  EXPECT_EQ(InUse(PT_GFX, done), 0u);
  LoadModels();
  EXPECT_THAT(dock->GetMeshObject()->Name(), StartsWith("Hut"));
  EXPECT_EQ(InUse(PT_GFX, done), 1u);
}

TEST_F(BuildingKinds, TheWallHasItsFixedPlaceAndNoRingUntilItIsActivated) {
  const Building wall = Make("LC_Building_Wall", Entry(1, false));
  EXPECT_EQ(wall->GetPosRect(), (engine::Rect{50, 20, 6, 46}));
  EXPECT_TRUE(wall->IsClickOnByTilePos({55, 65}));
  EXPECT_EQ(wall->GetActiveWallUI()->Get<UI_BuildingActive>()->BuildingID, 9);
  wall->SetIsSelected(true);
  EXPECT_FALSE(IsOpen("UI_SYSTEM_BUILDING_ACTION_LIST"));
  wall->DisableAllTitle();
  EXPECT_FALSE(wall->GetActiveWallUI()->ActiveSelf());

  wall->SetData(Entry(1), true);
  Pass(1);
  EXPECT_FALSE(wall->GetActiveWallUI());
}

TEST_F(BuildingKinds, TheTowerWatchesHostileMarchesWhileItStands) {
  const Building tower = Make("LC_ObservationTower");
  const auto& event = Store<AS_Radar>()->OnDataChange;
  Warn(409);
  EXPECT_FALSE(tower->IsInWorking());
  Warn(404);
  EXPECT_TRUE(tower->IsInWorking());

  tower->ReUse();
  Warn(402);
  EXPECT_FALSE(tower->IsInWorking()) << "it is parked";
  tower->Init(Entry(1), true);
  engine::DestroyNow(tower->Owner());
  EXPECT_TRUE(event.Empty());
  Warn(402);
}

TEST_F(BuildingKinds, AnEnergyTowerWorksForMinesInTheDirectionsOfItsLevel) {
  LevelOf(towerType).Function = "buff=0.1;dir=4 9";
  Template(PT_MODEL, "Tower").Add(*engine::ClassInfo::Find("LC_Building_EnergyTower"));
  Receive(Start({{4, towerType, 10, 4}}));
  LoadModels();
  const Building tower = city->FindBuilding(4);
  EXPECT_FALSE(tower->IsInWorking()) << "the mine is in direction 1";
  Receive(Start({{4, towerType, 16, 10}}));
  EXPECT_TRUE(tower->IsInWorking());
  RunJobs({{1, 2, 4}});
  RunJobs({});
  EXPECT_TRUE(tower->IsInWorking()) << "its upgrade is over";
  EXPECT_THAT(log, Contains(StartsWith("LC_Building_EnergyTower.initLinkPosition failed!!!")));
}

TEST_F(BuildingKinds, AnEmergencyCenterWorksOnAfterItsUpgrade) {
  Template(PT_MODEL, "Tower").Add(*engine::ClassInfo::Find("LC_Building_EmergencyCenter"));
  Receive(Start({{4, towerType, 10, 4}}));
  LoadModels();
  RunJobs({{1, 2, 4}});
  RunJobs({});
  EXPECT_TRUE(city->FindBuilding(4)->IsInWorking());
}

TEST_F(BuildingKinds, AHospitalWithoutAnAnimatorShowsItsWorkAsHealing) {
  Template(PT_GFX, "Cross").Add<RD_Gfx>();
  Template(PT_GFX, "Smoke").Add<RD_Gfx>();
  Template(PT_ART_CITY, "Clinic").Add<RD_Building_Base>().m_kAttackGfxList = {{1, {{"Smoke"}}},
                                                                              {2, {{"Cross"}}}};
  pools.Alloc(PT_ART_CITY, "Clinic", nullptr, false, true);
  LevelOf(campType).ModelResource = "Clinic";
  const Building hospital = Make("LC_Building_CureCenter");
  hospital->m_kModelNode = hospital->Owner();
  LoadModels();
  EXPECT_EQ(InUse(PT_GFX, "Cross"), 0u);
  RunJobs({{1, 203, 2}});
  EXPECT_EQ(InUse(PT_GFX, "Cross"), 1u);
  EXPECT_EQ(InUse(PT_GFX, "Smoke"), 0u);
  RunJobs({});
  EXPECT_EQ(InUse(PT_GFX, "Cross"), 0u);
}

TEST_F(BuildingKinds, TheFactoryOffersItsPieceAgainWhenNoAnswerComes) {
  const AS_Building::Entry record = Store<AS_Building>()->FindDataEntry(2);
  record->m_uiEquipCSVID = 77;
  const Building factory = Make("LC_Building_EquipFactory", record);
  const auto click = [&] {
    factory->GetTitleUI()->Get<UI_BuildingTitle>()->ReceiveEquipBtnClick();
    Pass(1);
  };
  network.m_eContentState = NetState::NS_NotContent;
  Pass(1);
  city->StartDraging(city->FindBuilding(3));
  click();
  EXPECT_EQ(Buttons(factory), "Equipment") << "the click doesn't count while a building is placed";
  city->OnPanelClickCancel();
  click();
  EXPECT_EQ(Buttons(factory), "");
  Pass(12);
  EXPECT_EQ(Buttons(factory), "Equipment");
}

TEST_F(BuildingKinds, TheMainBaseChangesItsModelOnceForASkin) {
  Fill(LC_DBManager::Instance()->m_kCSVMainCitySkin, {{.ID = 2, .MainCityModel = "Hall"}});
  const Building base = Make("LC_Building_MainBase");
  LoadModels();
  EXPECT_THAT(base->GetMeshObject()->Name(), StartsWith("Hut"));
  const Protocol::ST_Asset_MainCitySkin_PB skin{.currentSkinId = 2};
  Tell("as_maincityskin", skin);
  LoadModels();
  Tell("as_maincityskin", skin);
  EXPECT_THAT(base->GetMeshObject()->Name(), StartsWith("Hall"));
}

TEST_F(BuildingKinds, TheHeroHallTellsOfAFreeDrawWhenItsTimeHasCome) {
  const Building hall = Make("LC_Building_DrawCard", Store<AS_Building>()->FindDataEntry(2));
  Tell("as_takecard",
       Protocol::ST_Client_CardPool{.openCardPoolList = {One(Protocol::ST_CardPool_basic{
                                        .cardPoolID = 1, .freeTimes = 1, .freeOpenTime = 6000})}});
  EXPECT_EQ(Buttons(hall), "");
  time.SetServerTime(6001);
  Pass(1);
  EXPECT_EQ(Buttons(hall), "CardPool");
}

TEST_F(BuildingKinds, DeliveriesComeBeforeTheBlackMarket) {
  Fill(LC_DBManager::Instance()->m_kCSVGameConfig, {{.ID = 154}});
  const auto bubbles = [&] {
    return std::pair(InUse(PT_UI, "UI_BuildingMarketReceive"), InUse(PT_UI, "UI_BuildingBlackMarket"));
  };
  Tell("as_blackmarket", Protocol::ST_Asset_BlackMarket_PB{.isClicked = true});
  Make("LC_Building_Market");
  EXPECT_THAT(bubbles(), testing::Pair(0, 1));
  Tell("as_market", Protocol::ST_MarketAsset_PB{.needReceive = {One(Protocol::ST_Market_PB{})}});
  Pass(1);
  EXPECT_THAT(bubbles(), testing::Pair(1, 0));
}

TEST_F(BuildingKinds, APrisonsStateWaitsForItsNextModel) {
  const Building prison = Make("LC_Building_Prison");
  Tell("as_prison", Protocol::ST_PrisonAsset_PB{.heroList = {One(Protocol::ST_Prison_PB{.heroId = 1})}});
  Pass(2);
  EXPECT_FALSE(prison->IsInWorking());
}

}  // namespace
