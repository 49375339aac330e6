#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "config/Tables.h"
#include "engine/core/Singletons.h"
#include "engine/core/Value.h"
#include "protocol/Common.h"
#include "util/MultiKeyDictionary.h"

namespace Protocol {
struct ST_WorldDataSimpleInfo_PB;
}

// What is looked up in the game tables by more than a row's id. Main thread only, once the tables are loaded.
class LC_DBHelper {
 public:
  static LC_DBHelper* Instance() { return engine::PerGame<LC_DBHelper>(); }

  // The text in the player's language, empty when there is none. Its placeholders, "$1$" and the like, are
  // filled from left to right whatever their digits say; equal ones get the same argument. "$$" is none.
  static std::string GetString(int32_t iID, const std::vector<std::string>& kArguments = {});
  // The name of quality 1 to 5, or none.
  static engine::Value GetQualityString(int32_t iQuality);

  // A bonus by the name of its AtttibuteType. The first argument is its amount and is changed to the form
  // shown.
  std::string GetBuffName(std::string_view kName, std::vector<std::string>& kArguments) const;
  // The colour is written as "FF8000".
  std::string GetBuffNameColor(std::string_view kName, std::string_view kColor,
                               std::vector<std::string>& kArguments) const;
  // 0 when there is no such attribute.
  int32_t GetBuffCSVID(std::string_view kName) const;

  // Put together by scripts (app/helpers/LC_DBHelper_Scripts.cpp): a tip with its arguments, the same with
  // the names of items, and an item's name.
  static std::string GetTipsString(int32_t iLanguageID, const std::vector<std::string>& kTexts,
                                   const std::vector<int32_t>& kIDs);
  static std::string GetItemColorTipsString(int32_t iLanguageID, const std::vector<std::string>& kTexts,
                                            const std::vector<int32_t>& kItemIDs);
  static std::string GetItemName(int32_t iItemID);

  // ---- By other keys than the id (LC_DBHelper_Lookups.cpp). Ids are 0 and rows null where nothing matches.

  // Builds the lookups; again whenever the tables were replaced.
  void Init();

  int32_t GetHeroRankCSVID(int32_t iRankType, int32_t iRank) const;
  int32_t GetHeroStarCSVID(int32_t iHeroID, int32_t iStar) const;
  int32_t GetWorldEntryLevelUpEntryCSVID(int32_t iEntryID, int32_t iLevel) const;
  const CF_WorldEntryConfig::DataEntry* GetWorldEntryLevelUpEntry(int32_t iEntryID, int32_t iLevel) const;
  const CF_WorldEntryConfig::DataEntry* GetWorldEntryLevelUpEntryBySimpleData(
      const Protocol::ST_WorldDataSimpleInfo_PB& kInfo) const;
  // Of any level.
  int32_t GetCapitalCityEntryID(int32_t iEntryID) const;

  const CF_BuildingLevelUp::DataEntry* GetBuildingLevelUpEntry(int32_t iBuildingType, int32_t iLevel) const;
  static std::vector<const CF_BuildingLevelUp::DataEntry*> GetBuildingAllLevelDataEntry(
      int32_t iBuildingType);
  static const CF_HeroEvent::DataEntry* GetBuildingDispatchEvent(int32_t iBuildingType);
  // Most buildings of each type at a level of the main city: Y the type, W the count. Null for other levels.
  const std::vector<std::shared_ptr<Protocol::ST_Vector4Int_PB>>* GetUnlockBuildingMaxCount(
      int32_t iMainCityLevel) const;

  static std::vector<const CF_ItemList::DataEntry*> GetItemEntryListByItemSubType(int32_t iItemSubType);
  const std::vector<int32_t>& GetAllHeroEquipmentItemList() const { return m_kAllHeroEquipmentItemIDList; }

  bool IsActiveSkill(int32_t iTalentID) const;
  // Technologies whose ids differ in the last digit only are levels of one: a group.
  int32_t GetTechFuncCount(int32_t iLabelType) const;
  int32_t GetTechBaseID(int32_t iLabelType, int32_t iIndex) const;
  // Whether both have the same function.
  bool IncludeTech(int32_t iTechA, int32_t iTechB) const;

  const CF_HeroList::DataEntry* GetHeroEntry(int32_t iHeroID) const;
  // Adds those that the list doesn't hold yet.
  void GetAllHeroIDList(std::vector<uint32_t>& kList) const;
  const CF_HeadBox::DataEntry* GetHeadBoxData(int32_t iBoxID) const;
  const CF_MiracleTitle::DataEntry* GetMircleTitleConfig(int32_t iTitleID) const;

  struct TaskSimpleEntry {
    int32_t ID, TaskTab, TaskType, PushPriority;
  };
  std::vector<TaskSimpleEntry> GetTaskSimpleEntryList() const;
  // Of all currencies but the sixth.
  static bool IsEqual(const Protocol::ST_CashAsset_PB& a, const Protocol::ST_CashAsset_PB& b);

  // ---- The equipment that the player has marked, by item ids. Kept from run to run once it is saved.
  bool CheckEquipFavorites(int32_t iID) const;
  void AddEquipFavorites(int32_t iID);
  void RemoveEquipFavorites(int32_t iID);
  const std::vector<int32_t>& GetAllEquipFavorites() const { return m_kEquipIDFavoritesList; }
  // Does nothing before Init, which reads them.
  void SaveEquipFavorites() const;

 private:
  template <class V>
  using ByTwoKeys = MultiKeyDictionary<int32_t, int32_t, V>;

  void _readFavorites();
  void _readUnlocks();
  void _readTechnologies();

  bool m_bInit = false;
  ByTwoKeys<int32_t> m_kHeroRankMap;
  ByTwoKeys<int32_t> m_kHeroStarMap;
  ByTwoKeys<int32_t> m_kWorldEntryConfigIDMap;
  ByTwoKeys<const CF_BuildingLevelUp::DataEntry*> m_kBuildingLevelUpMap;
  ByTwoKeys<std::vector<int32_t>> m_kTechLabMap;  // the ids of a label's group
  std::map<int32_t, std::vector<std::shared_ptr<Protocol::ST_Vector4Int_PB>>> m_kUnLockBuildingMaxCountDic;
  std::vector<int32_t> m_kAllHeroEquipmentItemIDList;
  std::vector<int32_t> m_kEquipIDFavoritesList;
};
void Describe(engine::Class<LC_DBHelper>& type);
void Describe(engine::Class<LC_DBHelper::TaskSimpleEntry>& type);
