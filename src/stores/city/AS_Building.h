#pragma once

#include <array>
#include <string>
#include <vector>

#include "config/BuildingTypes.h"
#include "engine/core/OrderedMap.h"
#include "stores/AS_Base.h"

namespace Protocol {
enum class BuildingType : int32_t;
struct ST_Building_PB;
struct ST_CashAsset_PB;
struct ST_UnitAsset_PB;
}  // namespace Protocol

// The buildings of the player's main city. A building id, also called its slot, names one of them; a building
// type id is the row in the table BuildingConfig; that row's Type is the building's category.
class AS_Building : public AS_Base {
 public:
  // A new value of the server brings new ones; those that somebody kept stay as they were.
  struct DataEntry {
    DataEntry() = default;
    explicit DataEntry(const Protocol::ST_Building_PB& building);

    // By the category; false for a type that the tables don't know.
    bool IsResourceMine() const;
    bool IsWall() const;
    bool IsEnergyTower() const;

    int32_t m_iBuildingID = 0;
    int32_t m_PosX = 0;
    int32_t m_PosY = 0;
    int32_t m_iBuildingTypeID = 0;
    int32_t m_iBuildingLevel = 0;
    uint32_t m_uiHeroID = 0;
    bool m_activated = false;
    std::shared_ptr<Protocol::ST_CashAsset_PB> m_kCashAssetPB;  // what the building holds
    std::shared_ptr<Protocol::ST_UnitAsset_PB> m_kUnitAssetPB;
    uint32_t m_uiEquipCSVID = 0;  // equipment that waits to be collected, or 0
  };
  using Entry = std::shared_ptr<DataEntry>;
  using Entries = engine::OrderedMap<int32_t, Entry>;

  const Entries& GetAllBuildingMap() const { return m_kDataEntries; }
  Entry FindDataEntry(int32_t buildingID) const;
  bool IsBuildingActivate(int32_t buildingID) const;

  // The first building of the type, or -1.
  int32_t GetSlotIDByBuildTypeID(int32_t typeID) const;
  // Null when there is none.
  const std::vector<int32_t>* GetBuildingSlotIDList(int32_t typeID) const {
    return m_kTypeBuildingSlotIDDic.Find(typeID);
  }
  int32_t GetBuildingCount(int32_t typeID) const;
  // How many the level of the main city allows.
  int32_t GetBuildingMaxCount(int32_t typeID) const;
  int32_t GetBuildingMaxLevel(int32_t typeID) const;
  bool HaveBuildingByType(int32_t typeID) const { return GetBuildingMaxLevel(typeID) > 0; }
  // The highest building of the type, -1 when there is none; of equal ones the last. With a limit only those
  // below it count.
  int32_t GetMaxLevelBuildingSlotID(int32_t typeID, int32_t levelLimit = INT32_MAX) const;
  Entry GetBuildingEntryByBuidType(Protocol::BuildingType category) const;

  int32_t GetMainCityLevel() const { return GetBuildingMaxLevel(BuildingTypes::MainBase); }
  int32_t GetMainBuildingID() const;  // 0 when there is none
  // Of part 1 to 4 of the wall.
  std::string GetWallModelResName(int32_t part) const;

  // By building ids: all buildings; the tower that feeds a mine; the mines that a tower reaches, one in each
  // direction.
  Entries m_kDataEntries;
  Entries m_kMine2TowerDic;
  engine::OrderedMap<int32_t, std::array<Entry, 4>> m_kTower2MineDic;

  void ReUse() override;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  void Link(const Entry& tower, const Entry& mine, size_t direction);

  engine::OrderedMap<int32_t, std::vector<int32_t>> m_kTypeBuildingSlotIDDic;
};
void Describe(engine::Class<AS_Building::DataEntry>& type);
