#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "config/Database.h"
#include "config/Tables.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Singletons.h"
#include "engine/core/Threads.h"
#include "engine/core/Value.h"

// Owns the game tables and fills them from the database: first from the hot-update copy, then, on a thread of
// its own, from the copy that came with the package. A table keeps the first copy that it could be read from.
// Only the loader touches the tables until IsAsyncLoadFinish(); from then on they belong to the main thread.
class LC_DBManager {
 public:
  // The tables that were read stay over a restart.
  static LC_DBManager* Instance() { return engine::PerApp<LC_DBManager>(); }
  static void CreateInstance(std::unique_ptr<LC_DBManager> manager);

  LC_DBManager() { MakeTables(); }

  // Reads the hot-update copy now, if there is one.
  void InitFromHotFix();
  // Starts to read the package's copy and returns. No script may run until it has finished.
  void InitAsync();
  void WaitForLoader() { thread_.reset(); }
  bool IsAsyncLoadFinish() const { return m_bAsyncLoadFinish.load(std::memory_order_acquire); }
  void UnInit() { m_bAsyncLoadFinish = false; }

  // Reads one of the copies now.
  void Init(bool hotUpdateCopy);
  // Begins anew with empty tables. Rows of the old ones stay good for those who kept them.
  void DropTables();
  // The same, and reads the package's copy.
  void ReInit();

  // The rows of one statement; null when it fails, or when no load is under way. It can't change the
  // database.
  std::shared_ptr<DatabaseReader> Query(const std::string& sql) const;
  // A row by the name of its table's class, such as "CF_GameConfig", for scripts; none for classes that they
  // don't reach.
  engine::Value GetEntryPtr(std::string_view className, int32_t id) const;

  void Init_WithEditor() {}
  void Init_Language() {}

  // Set by the subsystems above: the folder of hot updates, the language whose texts are read, and what else
  // is to be built from the tables, on the loader's thread, before loading counts as finished.
  static inline std::string m_kHotUpdateFolder;
  static inline std::atomic<int32_t> m_iLanguageId = 3;
  static inline std::function<void()> m_kOnTablesLoaded;

  static constexpr const char* m_kDBBundleName = "GameLogicData.bd";
  static constexpr const char* m_kMakeHotUpdateName = "GameLogicData.bytes";
  static constexpr const char* m_kDBAssetPath = "PackageAssets/GameData/GameLogicData.db3";
  static inline std::string asyncInitCSVCost;
  static inline engine::OrderedMap<std::string, std::string> m_kNewResourcesDataMap;

  bool m_bInit = false;  // the last load could read every table

  CF_BuildingConfig* m_kCSVBuildingConfig = nullptr;
  CF_BuildingLevelUp* m_kCSVBuildingLevelUp = nullptr;
  CF_UnitConfig* m_kCSVUnitConfig = nullptr;
  CF_ItemList* m_kCSVItemList = nullptr;
  CF_WorldEntryConfig* m_kCSVWorldEntryConfig = nullptr;
  CF_WorldMonsterConfig* m_kCSVWorldMonsterConfig = nullptr;
  CF_WorldMapConfig* m_kCSVWorldMapConfig = nullptr;
  CF_TechnologyLevelUp* m_kCSVTechnologyLeveluUp = nullptr;
  CF_HeroEvent* m_kCSVHeroEvent = nullptr;
  CF_HeroRank* m_kCSVHeroRank = nullptr;
  CF_Task* m_kCSVTask = nullptr;
  CF_BUFF* m_kCSVBuff = nullptr;
  CF_VIP* m_kCSVVIP = nullptr;
  CF_SoundConfig* m_kCSSoundConfig = nullptr;
  CF_EventConfig* m_kCSVEventConfig = nullptr;
  CF_LanguageCode* m_kCSVLanguageCode = nullptr;
  CF_LeagueRight* m_kCSVLeagueRight = nullptr;
  CF_Statue* m_kCSVStatueConfig = nullptr;
  CF_GameConfig* m_kCSVGameConfig = nullptr;
  CF_Initialization* m_kCSVInitialization = nullptr;
  CF_HeroPlay* m_kCSVHeroPlay = nullptr;
  CF_HeadBox* m_kCSVHeadBox = nullptr;
  CF_BeginnerTutorialSection* m_kCSVTutorialSection = nullptr;
  CF_BeginnerTutorial* m_kCSVTutorial = nullptr;
  CF_CommanderLevelUp* m_kCSVCommandLevelUp = nullptr;
  CF_LoadingTips* m_kCSVLoadingTips = nullptr;
  CF_GiftList* m_kCSVGiftList = nullptr;
  CF_Unlock* m_kCSVUnLock = nullptr;
  CF_Register* m_kCSVRegister = nullptr;
  CF_PhoneConfig* m_kCSVPhoneConfig = nullptr;
  CF_TalentLevelUp* m_kCSVTalentConfig = nullptr;
  CF_MiracleTitle* m_kCSVMircleTitleConfig = nullptr;
  CF_MiracleGift* m_kCSVMircleGiftConfig = nullptr;
  CF_LeagueBox* m_kCSVLeagueBox = nullptr;
  CF_LeagueBoxConfig* m_kCSVLeagueBoxConfig = nullptr;
  CF_LeagueCity* m_kCSVLeagueCityConfig = nullptr;
  CF_MapList* m_kCSVMapListConfig = nullptr;
  CF_FilterWords* m_kCSVFilterWords = nullptr;
  CF_MainCitySkin* m_kCSVMainCitySkin = nullptr;
  CF_Equipment* m_kCSVEquipment = nullptr;
  CF_CommanderModel* m_kCSVCommanderModel = nullptr;
  CF_CommanderHead* m_kCSVCommanderHead = nullptr;
  CF_Activity* m_kCSVActivity = nullptr;
  CF_ActivityBoxReward* m_kCSVActivityBoxReward = nullptr;
  CF_ActivityContent* m_kCSVActivityContent = nullptr;
  CF_ActivityScore* m_kCSVActivityScore = nullptr;
  CF_ActivityTask* m_kCSVActivityTask = nullptr;
  CF_SevenDayTask* m_kCSVSevenDayTask = nullptr;
  CF_Airdrop* m_kCSVAirdrop = nullptr;
  CF_BlackMarketConditions* m_kCSVBlackMarketConditions = nullptr;
  CF_BlackMarketConfig* m_kCSVBlackMarketConfig = nullptr;
  CF_BlackMarketItems* m_kCSVBlackMarketItems = nullptr;
  CF_BoonCenter* m_kCSVBoonCenter = nullptr;
  CF_BoonDaily* m_kCSVBoonDaily = nullptr;
  CF_BoonDuration* m_kCSVBoonDuration = nullptr;
  CF_BoonFunding* m_kCSVBoonFunding = nullptr;
  CF_BoonPayFirst* m_kCSVBoonPayFirst = nullptr;
  CF_BoonPaySecond* m_kCSVBoonPaySecond = nullptr;
  CF_CardPool* m_kCSVCardPool = nullptr;
  CF_Challenge* m_kCSVChallenge = nullptr;
  CF_ChallengeTarget* m_kCSVChallengeTarget = nullptr;
  CF_Dailylogin* m_kCSVDailylogin = nullptr;
  CF_DispatchTask* m_kCSVDispatchTask = nullptr;
  CF_DropList* m_kCSVDropList = nullptr;
  CF_Explore* m_kCSVExplore = nullptr;
  CF_GiftPackList* m_kCSVGiftPackList = nullptr;
  CF_KillExp* m_kCSVKillExp = nullptr;
  CF_LeagueCupConfig* m_kCSVLeagueCupConfig = nullptr;
  CF_LeagueCupPrize* m_kCSVLeagueCupPrize = nullptr;
  CF_LeagueCupTasks* m_kCSVLeagueCupTasks = nullptr;
  CF_LeagueTechnology* m_kCSVLeagueTechnology = nullptr;
  CF_Logistics* m_kCSVLogistics = nullptr;
  CF_ResourceCount* m_kCSVResourceCount = nullptr;
  CF_SceneList* m_kCSVSceneList = nullptr;
  CF_ServerBuff* m_kCSVServerBuff = nullptr;
  CF_WarCity* m_kCSVWarCity = nullptr;
  CF_FightBuff* m_kCSVFightBuff = nullptr;
  CF_HeroLevel* m_kCSVHeroLevel = nullptr;
  CF_HeroList* m_kCSVHeroList = nullptr;
  CF_HeroStar* m_kCSVHeroStar = nullptr;
  CF_HeroNewSkills* m_kCSVHeroNewSkills = nullptr;
  CF_DispatchHeroNum* m_kDispatchHeroNum = nullptr;
  CF_BeginnerMissionTutorialChapter* m_kCSVBeginnerMissionTutorialChapter = nullptr;
  CF_BeginnerMissionTutorialSection* m_kCSVBeginnerMissionTutorialSection = nullptr;
  CF_BeginnerMissionTutorial* m_kCSVBeginnerMissionTutorial = nullptr;
  CF_BeginnerMissionTutorialTask* m_kCSVBeginnerMissionTutorialTask = nullptr;
  CF_HeroSkillEffects* m_kCSVHeroSkillEffects = nullptr;
  CF_HeroBuffSkillEffects* m_kCSVHeroBuffSkillEffects = nullptr;
  CF_Language_zh* m_kCSVLanguage_zh = nullptr;
  CF_Language_cht* m_kCSVLanguage_cht = nullptr;
  CF_Language_en* m_kCSVLanguage_en = nullptr;
  CF_Language_kor* m_kCSVLanguage_kor = nullptr;
  CF_Language_jp* m_kCSVLanguage_jp = nullptr;
  CF_Language_pt* m_kCSVLanguage_pt = nullptr;
  CF_Language_fra* m_kCSVLanguage_fra = nullptr;
  CF_Language_spa* m_kCSVLanguage_spa = nullptr;
  CF_Language_de* m_kCSVLanguage_de = nullptr;
  CF_Language_ru* m_kCSVLanguage_ru = nullptr;
  CF_Language_vie* m_kCSVLanguage_vie = nullptr;
  CF_Language_ind* m_kCSVLanguage_ind = nullptr;
  CF_Language_th* m_kCSVLanguage_th = nullptr;

 private:
  void MakeTables();
  // False, with a line in the log, when there is no such file.
  bool ChooseFile(bool hotUpdateCopy);
  void Load(bool hotUpdateCopy);
  void LoadInBackground(bool fileChosen);

  std::string m_kDBFile;
  std::unique_ptr<Database> m_kConnection;  // while a load is under way
  std::atomic<bool> m_bAsyncLoadFinish = false;

  std::vector<std::unique_ptr<ConfigTable>> tables_;  // those that were dropped, too
  std::vector<ConfigTable*> loaded_;                  // in the order of loading; the texts are apart
  std::unordered_map<std::string_view, ConfigTable*> forScripts_;

  std::unique_ptr<engine::BackgroundThread> thread_;  // last, so that it ends before what it works on goes
};
void Describe(engine::Class<LC_DBManager>& type);
