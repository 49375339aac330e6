#include "config/LC_DBManager.h"

#include <chrono>

#include "config/Languages.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "engine/platform/Folders.h"

namespace {

std::unique_ptr<LC_DBManager> instance;

template <class T>
struct TableOf;
template <class T>
struct TableOf<T * LC_DBManager::*> {
  using Type = T;
};

template <auto Field>
std::unique_ptr<ConfigTable> Make(LC_DBManager& manager) {
  auto table = std::make_unique<typename TableOf<decltype(Field)>::Type>();
  manager.*Field = table.get();
  return table;
}

// In the order of loading.
constexpr std::unique_ptr<ConfigTable> (*makers[])(LC_DBManager&) = {
    Make<&LC_DBManager::m_kCSVBuildingConfig>,
    Make<&LC_DBManager::m_kCSVBuildingLevelUp>,
    Make<&LC_DBManager::m_kCSVUnitConfig>,
    Make<&LC_DBManager::m_kCSVItemList>,
    Make<&LC_DBManager::m_kCSVWorldEntryConfig>,
    Make<&LC_DBManager::m_kCSVWorldMapConfig>,
    Make<&LC_DBManager::m_kCSVTechnologyLeveluUp>,
    Make<&LC_DBManager::m_kCSVHeroEvent>,
    Make<&LC_DBManager::m_kCSVTask>,
    Make<&LC_DBManager::m_kCSVBuff>,
    Make<&LC_DBManager::m_kCSVVIP>,
    Make<&LC_DBManager::m_kCSSoundConfig>,
    Make<&LC_DBManager::m_kCSVEventConfig>,
    Make<&LC_DBManager::m_kCSVStatueConfig>,
    Make<&LC_DBManager::m_kCSVLanguageCode>,
    Make<&LC_DBManager::m_kCSVLeagueRight>,
    Make<&LC_DBManager::m_kCSVGameConfig>,
    Make<&LC_DBManager::m_kCSVInitialization>,
    Make<&LC_DBManager::m_kCSVHeroPlay>,
    Make<&LC_DBManager::m_kCSVHeadBox>,
    Make<&LC_DBManager::m_kCSVTutorialSection>,
    Make<&LC_DBManager::m_kCSVTutorial>,
    Make<&LC_DBManager::m_kCSVCommandLevelUp>,
    Make<&LC_DBManager::m_kCSVLoadingTips>,
    Make<&LC_DBManager::m_kCSVGiftList>,
    Make<&LC_DBManager::m_kCSVUnLock>,
    Make<&LC_DBManager::m_kCSVRegister>,
    Make<&LC_DBManager::m_kCSVPhoneConfig>,
    Make<&LC_DBManager::m_kCSVTalentConfig>,
    Make<&LC_DBManager::m_kCSVMircleTitleConfig>,
    Make<&LC_DBManager::m_kCSVMircleGiftConfig>,
    Make<&LC_DBManager::m_kCSVLeagueBox>,
    Make<&LC_DBManager::m_kCSVLeagueBoxConfig>,
    Make<&LC_DBManager::m_kCSVLeagueCityConfig>,
    Make<&LC_DBManager::m_kCSVMapListConfig>,
    Make<&LC_DBManager::m_kCSVHeroRank>,
    Make<&LC_DBManager::m_kCSVWorldMonsterConfig>,
    Make<&LC_DBManager::m_kCSVFilterWords>,
    Make<&LC_DBManager::m_kCSVMainCitySkin>,
    Make<&LC_DBManager::m_kCSVEquipment>,
    Make<&LC_DBManager::m_kCSVCommanderModel>,
    Make<&LC_DBManager::m_kCSVCommanderHead>,
    Make<&LC_DBManager::m_kCSVBeginnerMissionTutorialChapter>,
    Make<&LC_DBManager::m_kCSVBeginnerMissionTutorialSection>,
    Make<&LC_DBManager::m_kCSVBeginnerMissionTutorial>,
    Make<&LC_DBManager::m_kCSVBeginnerMissionTutorialTask>,
    Make<&LC_DBManager::m_kCSVHeroSkillEffects>,
    Make<&LC_DBManager::m_kCSVHeroBuffSkillEffects>,
    Make<&LC_DBManager::m_kCSVActivity>,
    Make<&LC_DBManager::m_kCSVActivityBoxReward>,
    Make<&LC_DBManager::m_kCSVActivityContent>,
    Make<&LC_DBManager::m_kCSVCardPool>,
    Make<&LC_DBManager::m_kCSVActivityScore>,
    Make<&LC_DBManager::m_kCSVActivityTask>,
    Make<&LC_DBManager::m_kCSVSevenDayTask>,
    Make<&LC_DBManager::m_kCSVAirdrop>,
    Make<&LC_DBManager::m_kCSVBlackMarketConditions>,
    Make<&LC_DBManager::m_kCSVBlackMarketConfig>,
    Make<&LC_DBManager::m_kCSVBlackMarketItems>,
    Make<&LC_DBManager::m_kCSVBoonCenter>,
    Make<&LC_DBManager::m_kCSVBoonDaily>,
    Make<&LC_DBManager::m_kCSVBoonDuration>,
    Make<&LC_DBManager::m_kCSVBoonFunding>,
    Make<&LC_DBManager::m_kCSVBoonPayFirst>,
    Make<&LC_DBManager::m_kCSVBoonPaySecond>,
    Make<&LC_DBManager::m_kCSVChallenge>,
    Make<&LC_DBManager::m_kCSVChallengeTarget>,
    Make<&LC_DBManager::m_kCSVDailylogin>,
    Make<&LC_DBManager::m_kCSVDispatchTask>,
    Make<&LC_DBManager::m_kCSVDropList>,
    Make<&LC_DBManager::m_kCSVExplore>,
    Make<&LC_DBManager::m_kCSVGiftPackList>,
    Make<&LC_DBManager::m_kCSVKillExp>,
    Make<&LC_DBManager::m_kCSVLeagueCupConfig>,
    Make<&LC_DBManager::m_kCSVLeagueCupPrize>,
    Make<&LC_DBManager::m_kCSVLeagueCupTasks>,
    Make<&LC_DBManager::m_kCSVLeagueTechnology>,
    Make<&LC_DBManager::m_kCSVLogistics>,
    Make<&LC_DBManager::m_kCSVResourceCount>,
    Make<&LC_DBManager::m_kCSVSceneList>,
    Make<&LC_DBManager::m_kCSVServerBuff>,
    Make<&LC_DBManager::m_kCSVWarCity>,
    Make<&LC_DBManager::m_kCSVFightBuff>,
    Make<&LC_DBManager::m_kCSVHeroLevel>,
    Make<&LC_DBManager::m_kCSVHeroList>,
    Make<&LC_DBManager::m_kCSVHeroStar>,
    Make<&LC_DBManager::m_kCSVHeroNewSkills>,
    Make<&LC_DBManager::m_kDispatchHeroNum>,
    Make<&LC_DBManager::m_kCSVLanguage_zh>,
    Make<&LC_DBManager::m_kCSVLanguage_cht>,
    Make<&LC_DBManager::m_kCSVLanguage_en>,
    Make<&LC_DBManager::m_kCSVLanguage_kor>,
    Make<&LC_DBManager::m_kCSVLanguage_jp>,
    Make<&LC_DBManager::m_kCSVLanguage_pt>,
    Make<&LC_DBManager::m_kCSVLanguage_fra>,
    Make<&LC_DBManager::m_kCSVLanguage_spa>,
    Make<&LC_DBManager::m_kCSVLanguage_de>,
    Make<&LC_DBManager::m_kCSVLanguage_ru>,
    Make<&LC_DBManager::m_kCSVLanguage_vie>,
    Make<&LC_DBManager::m_kCSVLanguage_ind>,
    Make<&LC_DBManager::m_kCSVLanguage_th>,
};

void LogFailure(const std::string& what) {
  engine::Log::Error("Can't Init Db \n" + what);
}

}  // namespace

LC_DBManager* LC_DBManager::Instance() {
  if (!instance) instance = std::make_unique<LC_DBManager>();
  return instance.get();
}

void LC_DBManager::CreateInstance(std::unique_ptr<LC_DBManager> manager) {
  if (instance) instance->thread_.reset();  // its tables still ask for the instance
  instance = std::move(manager);
}

void LC_DBManager::MakeTables() {
  loaded_.clear();
  forScripts_.clear();
  for (const auto make : makers) {
    ConfigTable* table = tables_.emplace_back(make(*this)).get();
    if (std::string_view(table->Name()).starts_with("Language_")) continue;
    loaded_.push_back(table);
    if (table != m_kCSVExplore) forScripts_.emplace(table->Name(), table);
  }
}

void LC_DBManager::InitFromHotFix() {
  if (engine::Files::Exists(m_kHotUpdateFolder + "/GameLogicData.db3")) Init(true);
}

void LC_DBManager::InitAsync() {
  thread_.reset();
  const bool chosen = ChooseFile(false);
  thread_ = std::make_unique<engine::BackgroundThread>([this, chosen] { LoadInBackground(chosen); });
}

void LC_DBManager::LoadInBackground(bool fileChosen) {
  const auto start = std::chrono::steady_clock::now();
  if (fileChosen) Load(false);
  try {
    if (m_kOnTablesLoaded) m_kOnTablesLoaded();
  } catch (const std::exception& error) {
    LogFailure(error.what());
  }
  const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
  asyncInitCSVCost = "_asyncInitCSV cost" + engine::GroupedText(engine::FixedText(seconds.count(), 3));
  m_bAsyncLoadFinish.store(true, std::memory_order_release);
}

void LC_DBManager::Init(bool hotUpdateCopy) {
  thread_.reset();
  if (ChooseFile(hotUpdateCopy)) Load(hotUpdateCopy);
}

void LC_DBManager::ReInit() {
  thread_.reset();
  m_bAsyncLoadFinish = false;
  m_bInit = false;
  MakeTables();
  Init(false);
}

bool LC_DBManager::ChooseFile(bool hotUpdateCopy) {
  const std::string hotUpdate = m_kHotUpdateFolder + "/GameLogicData.db3";
  if (!hotUpdateCopy)
    m_kDBFile =
        engine::Folders::Current().Persistent() + "/PackageAssets/Android/Assets/GameData/GameLogicData.db3";
  else if (engine::Files::Exists(hotUpdate))
    m_kDBFile = hotUpdate;
  if (engine::Files::Exists(m_kDBFile)) return true;
  engine::Log::Error("Can not found db file,path:" + m_kDBFile);
  return false;
}

// Whatever is wrong with one table, the others are read.
void LC_DBManager::Load(bool hotUpdateCopy) {
  try {
    m_kConnection = std::make_unique<Database>(m_kDBFile);
  } catch (const DatabaseError& error) {
    LogFailure(error.what());
    return;
  }
  bool whole = true;
  const auto init = [&whole](ConfigTable& table) {
    try {
      table.Init();
    } catch (const std::exception& error) {
      LogFailure(std::string(table.Name()) + ": " + error.what());
      whole = false;
    }
  };
  for (ConfigTable* table : loaded_)
    if (table != m_kCSVMapListConfig || !hotUpdateCopy) init(*table);  // stages always come with the package
  const int32_t language = m_iLanguageId;
  if (!HasLanguage(language)) engine::Log::Error("Unknow Language Type.");
  init(TextsOf(language).Table(*this));
  m_kConnection.reset();
  m_bInit = whole;
}

std::shared_ptr<DatabaseReader> LC_DBManager::Query(const std::string& sql) const {
  return m_kConnection ? m_kConnection->Query(sql) : nullptr;
}

engine::Value LC_DBManager::GetEntryPtr(std::string_view className, int32_t id) const {
  if (!className.starts_with("CF_")) return {};
  const auto found = forScripts_.find(className.substr(3));
  return found == forScripts_.end() ? engine::Value() : found->second->RowForScripts(id);
}
