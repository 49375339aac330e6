#include "protocol/Attribute.h"
#include "protocol/City.h"
#include "protocol/Common.h"
#include "protocol/Hero.h"
#include "protocol/Item.h"
#include "protocol/Player.h"
#include "protocol/Unit.h"
#include "protocol/World.h"
#include "stores/StoresFixture.h"
#include "support/OutlivesEvent.h"

namespace {

using namespace Protocol;
using testing::ElementsAre;

constexpr uint32_t mineType = 1010, towerType = 1020, wallType = 1080000, cityType = 1010000;

struct City : StoresFixture {
  City() {
    Fill(tables().m_kCSVBuildingConfig,
         {{.ID = mineType, .Type = 201}, {.ID = towerType, .Type = 218}, {.ID = wallType, .Type = 203}});
  }
  static std::shared_ptr<ST_Building_PB> At(uint32_t x, uint32_t y, uint32_t id, uint32_t type,
                                            uint32_t level) {
    return One(ST_Building_PB{
        .buildingID = id, .activated = true, .x = x, .y = y, .buildingtype = type, .buildinglevel = level});
  }
  static void Build(std::vector<std::shared_ptr<ST_Building_PB>> buildings) {
    Receive({{"as_building", Value(0, ST_BuildingAsset_PB{.buildings = std::move(buildings)})}});
  }
  const AS_Building& city = *game.m_kAS_Building;
};

TEST_F(City, DoesNotTakeNoBuildingForTheOneWithIdMinusOne) {
  Build({At(0, 0, UINT32_MAX, 7, INT32_MAX)});
  EXPECT_EQ(city.GetMainCityLevel(), 0);
  EXPECT_EQ(city.GetBuildingMaxCount(7), 1);
}

TEST_F(City, FindsItsBuildings) {
  EXPECT_EQ(city.GetMainBuildingID(), 0);
  EXPECT_EQ(city.GetSlotIDByBuildTypeID(cityType), -1);
  Build({At(0, 0, 1, 7, 3), At(9, 0, 2, 7, 0), At(18, 0, 3, 7, 3), At(27, 0, 1, 7, 9), At(36, 0, 5, 8, 0),
         At(45, 0, 6, wallType, 1)});
  EXPECT_EQ(city.FindDataEntry(1)->m_iBuildingLevel, 3) << "the first of a repeated id";
  EXPECT_THAT(*city.GetBuildingSlotIDList(7), ElementsAre(1, 2, 3, 1));
  EXPECT_EQ(city.GetBuildingCount(7), 4);
  EXPECT_EQ(city.GetBuildingMaxLevel(7), 3);
  EXPECT_FALSE(city.HaveBuildingByType(8));
  EXPECT_EQ(city.GetBuildingEntryByBuidType(BuildingType::BT_DEFENSE_CENTER)->m_iBuildingID, 6);
  EXPECT_FALSE(city.IsBuildingActivate(99));

  Build({At(0, 0, 1, 7, 5), At(9, 0, 2, 7, 7), At(18, 0, 3, 7, 7)});
  EXPECT_EQ(city.GetMaxLevelBuildingSlotID(7), 3) << "the last of equal ones";
  EXPECT_EQ(city.GetMaxLevelBuildingSlotID(7, 7), 1);
  EXPECT_EQ(city.GetMaxLevelBuildingSlotID(7, 5), -1);
}

TEST_F(City, GrowsWithItsMainBuilding) {
  Fill(tables().m_kCSVUnLock, {{.ID = 4, .MaxCount = "3 7 0 2|3 8 0 5|3 7 0 3"}});
  Fill(tables().m_kCSVBuildingLevelUp,
       {{.ID = 1, .BuildingType = wallType, .BuildingLevel = 2, .ModelResource = "wall|a|b|c"}});
  LC_DBHelper::Instance()->Init();
  Build({At(0, 0, 1, cityType, 3), At(9, 0, 2, wallType, 2)});
  EXPECT_EQ(city.GetMainCityLevel(), 3);
  EXPECT_EQ(city.GetBuildingMaxCount(7), 3);
  EXPECT_EQ(city.GetBuildingMaxCount(9), 1);
  EXPECT_EQ(city.GetWallModelResName(2), "a");
  Build({});
  EXPECT_EQ(city.GetBuildingMaxCount(7), 1);
}

// The mine stands at (20, 20); a tower above it links downwards and so on.
TEST_F(City, LinksMinesToTowers) {
  const auto mine = At(20, 20, 1, mineType, 1);
  const auto low = At(20, 14, 2, towerType, 2), high = At(14, 20, 3, towerType, 4);
  const struct {
    std::vector<std::shared_ptr<ST_Building_PB>> order;
    int32_t tower;
    size_t linkedTowers;
  } cases[] = {{{mine, low, high}, 3, 2}, {{mine, high, low}, 3, 1}, {{high, low, mine}, 3, 2}};
  for (const auto& [order, tower, linkedTowers] : cases) {
    Build(order);
    EXPECT_EQ((*city.m_kMine2TowerDic.Find(1))->m_iBuildingID, tower);
    EXPECT_EQ(city.m_kTower2MineDic.Size(), linkedTowers);
    const std::array<AS_Building::Entry, 4>& mines = *city.m_kTower2MineDic.Find(3);
    EXPECT_EQ(mines[1]->m_iBuildingID, 1) << "the second direction";
    EXPECT_EQ(mines[0], nullptr);
  }
  Build({mine, At(20, 15, 2, towerType, 2), At(4294967295, 4294967295, 4, towerType, 1)});
  EXPECT_TRUE(city.m_kMine2TowerDic.Empty());
}

TEST_F(City, TellsHowMuchOfTheWallIsLeft) {
  std::vector<std::pair<bool, float>> told;
  const AS_Defense::DefenseStateEvent listener(
      [&](bool isBurning, float left) { told.emplace_back(isBurning, left); });
  AS_Defense& defense = *game.m_kAS_Defense;
  defense.AddDefenseStateListener(listener);
  defense.AddDefenseStateListener(listener);
  EXPECT_EQ(defense.GetDefensePercent(), 1);
  const ST_DefenseAsset_PB value{.durable = 375000, .isBurning = true};
  Receive({{"as_defense", Value(0, value)}});
  EXPECT_THAT(told, ElementsAre(std::pair(true, 0.f), std::pair(true, 0.f))) << "there is no wall";

  Fill(tables().m_kCSVBuildingLevelUp,
       {{.ID = 1, .BuildingType = wallType, .BuildingLevel = 1, .Function = "a=1;Durable=500000"}});
  LC_DBHelper::Instance()->Init();
  Build({At(0, 0, 1, wallType, 1)});
  Receive({{"as_attr", Value(0, ST_AttributeList_PB{.list = {One(ST_Attribute_PB{44, 5000})}})}});
  defense.RemoveDefenseStateListener(listener);
  told.clear();
  Receive({{"as_defense", Value(0, value)}});
  EXPECT_THAT(told, ElementsAre(std::pair(true, 0.5f)));
  EXPECT_TRUE(defense.IsBurning());
}

struct Army : StoresFixture {};

TEST_F(Army, KnowsItsUnits) {
  Fill(tables().m_kCSVUnitConfig,
       {{.ID = 3, .Type = 2, .UnitLevel = 1}, {.ID = 5, .Type = 2, .UnitLevel = 2}});
  const ST_UnitAsset_PB units{
      .units = {One(ST_Unit_PB{3, 10}), One(ST_Unit_PB{5, 4}), One(ST_Unit_PB{3, 6})}};
  Receive({{"as_unit", Value(0, units)}, {"as_hospital", Value(0, units)}});
  EXPECT_EQ(game.m_kAS_Unit->FindDataEntry(3)->m_iCount, 6) << "the last of a repeated type";
  EXPECT_EQ(game.m_kAS_Unit->GetUnitByLevelAndType(2, 2)->m_iUnitTypeID, 5);
  EXPECT_EQ(game.m_kAS_Unit->GetUnitByLevelAndType(3, 2), nullptr);
  EXPECT_EQ(Marks(LC_SemaphoreManager::ST_ASSET_ACTION_CONTENT), 1);
  EXPECT_EQ(game.m_kAS_InjuredUnit->GetInjuredUnitCount(), 10);
  EXPECT_EQ(Marks(LC_SemaphoreManager::ST_INJURED_UNIT), 2);
  EXPECT_EQ(Marks(LC_SemaphoreManager::ST_INJURED_UNIT_ENTRY, 3), 1);
}

TEST_F(Army, AddsToItsFormations) {
  const auto units = One(ST_UnitAsset_PB{.units = {One(ST_Unit_PB{3, 10})}});
  Receive({{"as_teamconf",
            Value(0, ST_TeamConfList_PB{.confList = {One(ST_TeamConf_PB{.confid = 1, .unitList = units}),
                                                     One(ST_TeamConf_PB{.confid = 2})}})}});
  EXPECT_TRUE(game.m_kAS_TeamConfig->ExistData(1));
  EXPECT_FALSE(game.m_kAS_TeamConfig->ExistData(2)) << "a name alone";
  Receive(
      {{"as_teamconf",
        Value(0, ST_TeamConfList_PB{.confList = {One(ST_TeamConf_PB{.confid = 2, .unitList = units})}})}});
  EXPECT_TRUE(game.m_kAS_TeamConfig->ExistData(1));
  EXPECT_TRUE(game.m_kAS_TeamConfig->ExistData(2));
}

struct Heroes : StoresFixture {};

TEST_F(Heroes, RiseInRankAndStars) {
  Fill(tables().m_kCSVHeroStar, {{.ID = 1, .HeroID = 3, .Star = 4, .StarMaterial = "2 7 0 30"}});
  LC_DBHelper::Instance()->Init();
  const AS_Hero& heroes = *game.m_kAS_Hero;
  const struct {
    uint32_t rank;
    std::vector<uint32_t> equipments;
    bool canRise;
  } ranks[] = {{7, {12, 0, 40}, false}, {7, {12, 33, 40}, true}, {7, {}, true}, {8, {12, 33, 40}, false}};
  for (const auto& [rank, equipments, canRise] : ranks) {
    ST_HeroEntry_PB hero{.id = 3, .star = 4};
    hero.rank = rank;
    hero.equipments = equipments;
    Receive({{"as_hero", Value(0, ST_HeroAsset_PB{.heroList = {One(ST_HeroEntry_PB{.id = 3}),
                                                               One(ST_HeroEntry_PB{.id = 5}), One(hero)}})}});
    EXPECT_EQ(heroes.CheckHeroCanRaiseRank(3), canRise) << rank << " " << testing::PrintToString(equipments);
  }
  EXPECT_THAT(heroes.m_kHeroIDList, ElementsAre(3, 5));
  for (const auto& [count, canRise] : {std::pair(29u, false), std::pair(30u, true)}) {
    Receive({{"as_itempack", Value(0, ST_Asset_ItemPack_PB{.itemList = {One(ST_ItemEntry_PB{7, count})}})}});
    EXPECT_EQ(heroes.CheckHeroCanRaiseStar(3), canRise) << count;
  }
  EXPECT_FALSE(heroes.CheckHeroCanRaiseStar(5)) << "no row says what it takes";
}

struct Equipment : StoresFixture {
  // A piece 100 that can become 101.
  void Describe(std::string_view compose, std::string_view convert) {
    Fill(tables().m_kCSVEquipment,
         {{.ID = 100, .MainType = 17, .SubType = 403, .Quality = 1, .Level = 5, .Judgement = 1},
          {.ID = 101, .MainType = 17, .Quality = 2, .ComposeParam = compose, .Convertion = convert},
          {.ID = 1201, .MainType = 18, .Quality = 1},
          {.ID = 1202, .MainType = 18, .Quality = 2, .Convertion = "16 1201 0 4|16 1 0 9"}});
  }
  static std::string Stock(int32_t version) {
    return Value(version, ST_Asset_FactoryPackage{
                              .equipList = {One(ST_EquipBasic{.uid = 1, .csvid = 100})},
                              .itemList = {One(ST_MaterialBase{1201, 10}), One(ST_MaterialBase{1202, 2})}});
  }
  AS_Equipment& equipment = *game.m_kAS_Equipment;
};

TEST_F(Equipment, TellsWhetherAPieceCanBeRaised) {
  constexpr std::string_view never = "16 9999 0 1";
  const struct {
    std::string_view compose, convert;
    bool canRise;
  } cases[] = {
      {"Compose=16 100 0 1|16 1202 0 2", never, true},
      {"Compose=16 100 0 2", never, false},
      {"Compose=16 1202 0 3", never, false},
      {"Compose=1 1 0 999999", never, true},  // cash isn't looked at
      {"", never, false},
      {"", "16 1201 0 18", true},  // 10, and 2 that are worth 4 each
      {"", "16 1201 0 19", false},
      {"Compose=16 1202 0 2.5", never, false},
      {"", "16 1201 0 17.5", true},
      {"", "16 x 0 1|16 1201 0 19", false},  // only the malformed part is free
      {"", "16 x 0 1", true},
  };
  for (const auto& [compose, convert, canRise] : cases) {
    Describe(compose, convert);
    Receive({{"as_factorypackage", Stock(0)}});
    EXPECT_EQ(equipment.m_bShowEquipLevelUpTips, canRise) << compose << " or " << convert;
    equipment.m_bShowEquipLevelUpTips = false;
    Receive({{"as_resource", Value(0, ST_CashAsset_PB{})}});
    EXPECT_EQ(equipment.m_bShowEquipLevelUpTips, canRise) << "after a change of cash";
  }
}

TEST_F(Equipment, IsWornAndKeptByVersionsOfTheirOwn) {
  Describe("", "");
  Fill(tables().m_kCSVCommandLevelUp, {{.ID = 1, .CommanderLevel = 5}});
  int told = 0;
  equipment.AddNotify(OutlivesEvent([&] { ++told; }));
  const auto worn = [](int32_t version, uint32_t position) {
    return Value(version,
                 ST_Asset_CommanderEquipInfo{.wearEquipList = {One(ST_WearEquip{.wearPos = position})}});
  };
  Receive({{"as_factorypackage", Stock(9)}, {"as_commanderequip", worn(4, 1)}});
  EXPECT_EQ(told, 1);
  Receive({{"as_commanderequip", worn(3, 2)}});
  Receive({{"as_commanderequip", Unreadable(4)}, {"as_factorypackage", Unreadable(9)}});
  EXPECT_EQ(told, 1);
  EXPECT_TRUE(equipment.CheckPosEquiped(1));
  Receive({{"force", ""}, {"as_commanderequip", worn(3, 2)}});
  EXPECT_TRUE(equipment.CheckPosEquiped(2));
  EXPECT_EQ(told, 2);

  EXPECT_FALSE(equipment.CheckPosHaveEquipCanWear(3)) << "the player's level is too low";
  Receive({{"as_charexp", Value(0, ST_CharExp_PB{})}});
  for (const auto& [position, canWear] :
       {std::pair(3, true), std::pair(4, false), std::pair(0, false), std::pair(9, false)})
    EXPECT_EQ(equipment.CheckPosHaveEquipCanWear(position), canWear) << position;
}

}  // namespace
