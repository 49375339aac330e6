/*
 * Creates one object for each configuration table, fills them from a database file and gives
 * scripts access to them. MakeTables builds the objects from a fixed list, ChooseFile settles
 * which copy of the database to read, and Load opens it, runs Init on the tables and closes it
 * again. Init does this on the calling thread, InitAsync on a thread of its own. Both use the same
 * path, connection and tables without a lock, so whatever starts a load or replaces the tables
 * first waits for the loader to end.
 */
#include "config/LC_DBManager.h"

#include <chrono>

#include "config/Languages.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "engine/platform/Folders.h"

namespace {

// Recovers the table class from the type of a member pointer: m_kCSVTask is declared as CF_Task*,
// so its member pointer matches with T = CF_Task. The primary template has no body, so a field
// that isn't a pointer fails to compile.
template <class T>
struct TableOf;
template <class T>
struct TableOf<T * LC_DBManager::*> {
  using Type = T;
};

// Builds the table for one field and stores its address there. The caller gets the ownership, so
// the field is good only while the returned object is kept. As the class follows from the field,
// an entry in the list below can't pair a field with the wrong table.
template <auto Field>
std::unique_ptr<ConfigTable> Make(LC_DBManager& manager) {
  auto table = std::make_unique<typename TableOf<decltype(Field)>::Type>();
  // The field needs the concrete type, which is lost once the pointer is returned as a
  // ConfigTable.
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

// Shared by failures to open the file, to read a table and to run the callback, so they all begin
// with the same line in the log.
void LogFailure(const std::string& what) {
  engine::Log::Error("Can't Init Db \n" + what);
}

}  // namespace

// The registry takes over the ownership for the App lifetime; the caller's pointer is empty
// afterwards.
void LC_DBManager::CreateInstance(std::unique_ptr<LC_DBManager> manager) {
  engine::Singletons::Set(engine::Singletons::Lifetime::App, std::move(manager));
}

// Runs for the constructor and for DropTables. The two lookup lists are emptied, but tables_ is
// only added to, so tables of an earlier round stay alive for those who still hold their rows.
// Each round therefore adds a full set to the memory in use.
void LC_DBManager::MakeTables() {
  loaded_.clear();
  forScripts_.clear();
  for (const auto make : makers) {
    // The plain pointer stays good when the vector grows, since that moves the unique_ptr and not
    // the table.
    ConfigTable* table = tables_.emplace_back(make(*this)).get();
    // The texts go into neither list: Load picks the one table for the current language, and
    // GetEntryPtr doesn't find any of them. The underscore matters, as a name like "LanguageCode"
    // must pass as an ordinary table.
    if (std::string_view(table->Name()).starts_with("Language_")) continue;
    loaded_.push_back(table);
    // This table is loaded like the others but stays out of GetEntryPtr's reach. The comparison
    // works because make has already set the field when its turn comes; before that it holds null
    // or a table of the last round, which is still alive and so has another address. The key is a
    // view, so the name's text must live as long as the entry.
    if (table != m_kCSVExplore) forScripts_.emplace(table->Name(), table);
  }
}

// Looks for the file before calling Init, because ChooseFile(true) would otherwise go on with the
// path of an earlier choice or log an error. Without a hot-update copy nothing changes here.
void LC_DBManager::InitFromHotFix() {
  if (engine::Files::Exists(m_kHotUpdateFolder + "/GameLogicData.db3")) Init(true);
}

// An earlier loader has to end first, as both would write to the same path, connection and tables.
void LC_DBManager::InitAsync() {
  WaitForLoader();
  // The path is settled on the calling thread, and the result goes into the lambda by value. The
  // thread starts even when there is no file, since the callback and the finish flag are due
  // either way.
  const bool chosen = ChooseFile(false);
  thread_ = std::make_unique<engine::BackgroundThread>([this, chosen] { LoadInBackground(chosen); });
}

// The body of the loader's thread. The callback runs even if no file was found or some tables
// failed, so it must cope with tables that are empty or only partly there.
void LC_DBManager::LoadInBackground(bool fileChosen) {
  const auto start = std::chrono::steady_clock::now();
  if (fileChosen) Load(false);
  // A std::exception from the callback is logged and goes no further, so the flag below is still
  // raised. Otherwise whoever polls IsAsyncLoadFinish would go on waiting.
  try {
    if (m_kOnTablesLoaded) m_kOnTablesLoaded();
  } catch (const std::exception& error) {
    LogFailure(error.what());
  }
  // The time covers the callback as well as the tables.
  const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
  asyncInitCSVCost = "_asyncInitCSV cost" + engine::GroupedText(engine::FixedText(seconds.count(), 3));
  // Must stay the last step. The release store pairs with the acquire load in IsAsyncLoadFinish: a
  // thread that reads true there also sees the tables, m_bInit and the cost text as written above.
  m_bAsyncLoadFinish.store(true, std::memory_order_release);
}

// Returns when the reading is done. If no file is found, the tables and m_bInit stay as they were.
// The finish flag isn't raised, as it marks the end of a background load only.
void LC_DBManager::Init(bool hotUpdateCopy) {
  WaitForLoader();
  if (ChooseFile(hotUpdateCopy)) Load(hotUpdateCopy);
}

// The wait comes first because Load walks loaded_ on the loader's thread, and MakeTables clears
// that list.
void LC_DBManager::DropTables() {
  WaitForLoader();
  m_bAsyncLoadFinish = false;
  m_bInit = false;
  MakeTables();
}

// Since this reads on the calling thread, m_kOnTablesLoaded doesn't run and IsAsyncLoadFinish() is
// false afterwards.
void LC_DBManager::ReInit() {
  DropTables();
  Init(false);
}

// Leaves its choice in m_kDBFile. For the package, the copy in the persistent folder comes before
// the one in the package folder; if neither exists, the path of the first is kept and appears in
// the log.
bool LC_DBManager::ChooseFile(bool hotUpdateCopy) {
  const std::string hotUpdate = m_kHotUpdateFolder + "/GameLogicData.db3";
  if (!hotUpdateCopy) {
    const engine::Folders& folders = engine::Folders::Current();
    const std::string packaged = folders.package + "/GameData/GameLogicData.db3";
    m_kDBFile = folders.Persistent() + "/PackageAssets/Android/Assets/GameData/GameLogicData.db3";
    // Perhaps there was no room for the copy.
    if (!engine::Files::Exists(m_kDBFile) && engine::Files::Exists(packaged)) m_kDBFile = packaged;
  } else if (engine::Files::Exists(hotUpdate)) {
    // When the hot-update copy is missing, m_kDBFile keeps the path of the previous choice, and
    // the check below is made on that one.
    m_kDBFile = hotUpdate;
  }
  if (engine::Files::Exists(m_kDBFile)) return true;
  engine::Log::Error("Can not found db file,path:" + m_kDBFile);
  return false;
}

// Whatever is wrong with one table, the others are read.
void LC_DBManager::Load(bool hotUpdateCopy) {
  // If the constructor throws, the assignment never happens: m_kConnection stays null, no table is
  // touched and m_bInit keeps its value.
  try {
    m_kConnection = std::make_unique<Database>(m_kDBFile);
  } catch (const DatabaseError& error) {
    LogFailure(error.what());
    return;
  }
  bool whole = true;
  // One failure is enough to make whole false for the entire load. The table's name leads the
  // message, as the error alone need not tell which table it was.
  const auto init = [&whole](ConfigTable& table) {
    try {
      table.Init();
    } catch (const std::exception& error) {
      LogFailure(std::string(table.Name()) + ": " + error.what());
      whole = false;
    }
  };
  // A table that is skipped doesn't count as a failure, so m_bInit can be true after Init(true)
  // although this one wasn't read.
  for (ConfigTable* table : loaded_)
    if (table != m_kCSVMapListConfig || !hotUpdateCopy) init(*table);  // stages always come with the package
  // Read once, because the id is atomic and may change while the loader runs; the check and the
  // lookup must speak of the same language.
  const int32_t language = m_iLanguageId;
  // An id that isn't in the list, such as 11, is logged but doesn't make whole false, as TextsOf
  // falls back on English.
  if (!HasLanguage(language)) engine::Log::Error("Unknow Language Type.");
  // Uses the same lambda, so texts that can't be read also leave m_bInit false.
  init(TextsOf(language).Table(*this));
  // From here on Query returns null again, so the callback that follows a background load can use
  // the tables but not the connection.
  m_kConnection.reset();
  m_bInit = whole;
}

// The pointer has no lock, so during a background load this may be called only on the loader's
// thread.
std::shared_ptr<DatabaseReader> LC_DBManager::Query(const std::string& sql) const {
  return m_kConnection ? m_kConnection->Query(sql) : nullptr;
}

// Tables are found by their name without the prefix: "CF_GameConfig" becomes "GameConfig". A name
// without the prefix, a text table or an unknown class gives an empty value.
engine::Value LC_DBManager::GetEntryPtr(std::string_view className, int32_t id) const {
  // This also guards substr(3), which throws when the string is shorter than that.
  if (!className.starts_with("CF_")) return {};
  const auto found = forScripts_.find(className.substr(3));
  return found == forScripts_.end() ? engine::Value() : found->second->RowForScripts(id);
}

// For scripts, which share the connection and the tables with the loader.
static void InitAndWait(LC_DBManager& manager) {
  // Bound for scripts under the name InitAsync. When the wait returns, the callback has run and
  // the finish flag is up.
  manager.InitAsync();
  manager.WaitForLoader();
}

// Gives the properties below one common type, ConfigTable*, whatever the field's class. The field
// is read at each call, so after DropTables a script gets the new table, while a pointer it
// fetched earlier still means the old one.
template <auto Field>
static ConfigTable* Table(const LC_DBManager& manager) {
  return manager.*Field;
}

// Lists what scripts can reach. The quoted names are the scripts' side and have to be kept in step
// by hand, whereas a renamed member stops the build. The text tables and m_kCSVExplore, which
// GetEntryPtr refuses, can be had here as properties. A new table needs an entry in makers to
// exist and a line here to be a property.
void Describe(engine::Class<LC_DBManager>& type) {
  using M = LC_DBManager;
  type.Scriptable()
      .StaticProperty<&M::Instance>()
      .Constant("m_kDBBundleName", M::m_kDBBundleName)
      .Constant("m_kMakeHotUpdateName", M::m_kMakeHotUpdateName)
      .Constant("m_kDBAssetPath", M::m_kDBAssetPath)
      .Static<&M::asyncInitCSVCost>()
      .Static<&M::m_kNewResourcesDataMap>()
      .Field<&M::m_bInit>()
      .Method<&M::InitFromHotFix>()
      .Method<&InitAndWait>("InitAsync")
      .Method<&M::IsAsyncLoadFinish>()
      .Method<&M::UnInit>()
      .Method<&M::Init>()
      .Method<&M::ReInit>()
      .Method<&M::Init_WithEditor>()
      .Method<&M::Init_Language>()
      .Method<&M::Query>()
      .Method<&M::GetEntryPtr>()
      .Property<&Table<&M::m_kCSVBuildingConfig>>("m_kCSVBuildingConfig")
      .Property<&Table<&M::m_kCSVBuildingLevelUp>>("m_kCSVBuildingLevelUp")
      .Property<&Table<&M::m_kCSVUnitConfig>>("m_kCSVUnitConfig")
      .Property<&Table<&M::m_kCSVItemList>>("m_kCSVItemList")
      .Property<&Table<&M::m_kCSVWorldEntryConfig>>("m_kCSVWorldEntryConfig")
      .Property<&Table<&M::m_kCSVWorldMonsterConfig>>("m_kCSVWorldMonsterConfig")
      .Property<&Table<&M::m_kCSVWorldMapConfig>>("m_kCSVWorldMapConfig")
      .Property<&Table<&M::m_kCSVTechnologyLeveluUp>>("m_kCSVTechnologyLeveluUp")
      .Property<&Table<&M::m_kCSVHeroEvent>>("m_kCSVHeroEvent")
      .Property<&Table<&M::m_kCSVHeroRank>>("m_kCSVHeroRank")
      .Property<&Table<&M::m_kCSVTask>>("m_kCSVTask")
      .Property<&Table<&M::m_kCSVBuff>>("m_kCSVBuff")
      .Property<&Table<&M::m_kCSVVIP>>("m_kCSVVIP")
      .Property<&Table<&M::m_kCSSoundConfig>>("m_kCSSoundConfig")
      .Property<&Table<&M::m_kCSVEventConfig>>("m_kCSVEventConfig")
      .Property<&Table<&M::m_kCSVLanguageCode>>("m_kCSVLanguageCode")
      .Property<&Table<&M::m_kCSVLeagueRight>>("m_kCSVLeagueRight")
      .Property<&Table<&M::m_kCSVStatueConfig>>("m_kCSVStatueConfig")
      .Property<&Table<&M::m_kCSVGameConfig>>("m_kCSVGameConfig")
      .Property<&Table<&M::m_kCSVInitialization>>("m_kCSVInitialization")
      .Property<&Table<&M::m_kCSVHeroPlay>>("m_kCSVHeroPlay")
      .Property<&Table<&M::m_kCSVHeadBox>>("m_kCSVHeadBox")
      .Property<&Table<&M::m_kCSVTutorialSection>>("m_kCSVTutorialSection")
      .Property<&Table<&M::m_kCSVTutorial>>("m_kCSVTutorial")
      .Property<&Table<&M::m_kCSVCommandLevelUp>>("m_kCSVCommandLevelUp")
      .Property<&Table<&M::m_kCSVLoadingTips>>("m_kCSVLoadingTips")
      .Property<&Table<&M::m_kCSVGiftList>>("m_kCSVGiftList")
      .Property<&Table<&M::m_kCSVUnLock>>("m_kCSVUnLock")
      .Property<&Table<&M::m_kCSVRegister>>("m_kCSVRegister")
      .Property<&Table<&M::m_kCSVPhoneConfig>>("m_kCSVPhoneConfig")
      .Property<&Table<&M::m_kCSVTalentConfig>>("m_kCSVTalentConfig")
      .Property<&Table<&M::m_kCSVMircleTitleConfig>>("m_kCSVMircleTitleConfig")
      .Property<&Table<&M::m_kCSVLeagueBox>>("m_kCSVLeagueBox")
      .Property<&Table<&M::m_kCSVLeagueBoxConfig>>("m_kCSVLeagueBoxConfig")
      .Property<&Table<&M::m_kCSVLeagueCityConfig>>("m_kCSVLeagueCityConfig")
      .Property<&Table<&M::m_kCSVMapListConfig>>("m_kCSVMapListConfig")
      .Property<&Table<&M::m_kCSVFilterWords>>("m_kCSVFilterWords")
      .Property<&Table<&M::m_kCSVMainCitySkin>>("m_kCSVMainCitySkin")
      .Property<&Table<&M::m_kCSVEquipment>>("m_kCSVEquipment")
      .Property<&Table<&M::m_kCSVCommanderModel>>("m_kCSVCommanderModel")
      .Property<&Table<&M::m_kCSVCommanderHead>>("m_kCSVCommanderHead")
      .Property<&Table<&M::m_kCSVActivity>>("m_kCSVActivity")
      .Property<&Table<&M::m_kCSVActivityBoxReward>>("m_kCSVActivityBoxReward")
      .Property<&Table<&M::m_kCSVActivityContent>>("m_kCSVActivityContent")
      .Property<&Table<&M::m_kCSVActivityScore>>("m_kCSVActivityScore")
      .Property<&Table<&M::m_kCSVActivityTask>>("m_kCSVActivityTask")
      .Property<&Table<&M::m_kCSVSevenDayTask>>("m_kCSVSevenDayTask")
      .Property<&Table<&M::m_kCSVAirdrop>>("m_kCSVAirdrop")
      .Property<&Table<&M::m_kCSVBlackMarketConditions>>("m_kCSVBlackMarketConditions")
      .Property<&Table<&M::m_kCSVBlackMarketConfig>>("m_kCSVBlackMarketConfig")
      .Property<&Table<&M::m_kCSVBlackMarketItems>>("m_kCSVBlackMarketItems")
      .Property<&Table<&M::m_kCSVBoonCenter>>("m_kCSVBoonCenter")
      .Property<&Table<&M::m_kCSVBoonDaily>>("m_kCSVBoonDaily")
      .Property<&Table<&M::m_kCSVBoonDuration>>("m_kCSVBoonDuration")
      .Property<&Table<&M::m_kCSVBoonFunding>>("m_kCSVBoonFunding")
      .Property<&Table<&M::m_kCSVBoonPayFirst>>("m_kCSVBoonPayFirst")
      .Property<&Table<&M::m_kCSVBoonPaySecond>>("m_kCSVBoonPaySecond")
      .Property<&Table<&M::m_kCSVCardPool>>("m_kCSVCardPool")
      .Property<&Table<&M::m_kCSVChallenge>>("m_kCSVChallenge")
      .Property<&Table<&M::m_kCSVChallengeTarget>>("m_kCSVChallengeTarget")
      .Property<&Table<&M::m_kCSVDailylogin>>("m_kCSVDailylogin")
      .Property<&Table<&M::m_kCSVDispatchTask>>("m_kCSVDispatchTask")
      .Property<&Table<&M::m_kCSVDropList>>("m_kCSVDropList")
      .Property<&Table<&M::m_kCSVExplore>>("m_kCSVExplore")
      .Property<&Table<&M::m_kCSVGiftPackList>>("m_kCSVGiftPackList")
      .Property<&Table<&M::m_kCSVKillExp>>("m_kCSVKillExp")
      .Property<&Table<&M::m_kCSVLeagueCupConfig>>("m_kCSVLeagueCupConfig")
      .Property<&Table<&M::m_kCSVLeagueCupPrize>>("m_kCSVLeagueCupPrize")
      .Property<&Table<&M::m_kCSVLeagueCupTasks>>("m_kCSVLeagueCupTasks")
      .Property<&Table<&M::m_kCSVLeagueTechnology>>("m_kCSVLeagueTechnology")
      .Property<&Table<&M::m_kCSVLogistics>>("m_kCSVLogistics")
      .Property<&Table<&M::m_kCSVResourceCount>>("m_kCSVResourceCount")
      .Property<&Table<&M::m_kCSVSceneList>>("m_kCSVSceneList")
      .Property<&Table<&M::m_kCSVServerBuff>>("m_kCSVServerBuff")
      .Property<&Table<&M::m_kCSVWarCity>>("m_kCSVWarCity")
      .Property<&Table<&M::m_kCSVFightBuff>>("m_kCSVFightBuff")
      .Property<&Table<&M::m_kCSVHeroLevel>>("m_kCSVHeroLevel")
      .Property<&Table<&M::m_kCSVHeroList>>("m_kCSVHeroList")
      .Property<&Table<&M::m_kCSVHeroStar>>("m_kCSVHeroStar")
      .Property<&Table<&M::m_kCSVHeroNewSkills>>("m_kCSVHeroNewSkills")
      .Property<&Table<&M::m_kDispatchHeroNum>>("m_kDispatchHeroNum")
      .Property<&Table<&M::m_kCSVBeginnerMissionTutorialChapter>>("m_kCSVBeginnerMissionTutorialChapter")
      .Property<&Table<&M::m_kCSVBeginnerMissionTutorialSection>>("m_kCSVBeginnerMissionTutorialSection")
      .Property<&Table<&M::m_kCSVBeginnerMissionTutorial>>("m_kCSVBeginnerMissionTutorial")
      .Property<&Table<&M::m_kCSVBeginnerMissionTutorialTask>>("m_kCSVBeginnerMissionTutorialTask")
      .Property<&Table<&M::m_kCSVHeroSkillEffects>>("m_kCSVHeroSkillEffects")
      .Property<&Table<&M::m_kCSVHeroBuffSkillEffects>>("m_kCSVHeroBuffSkillEffects")
      .Property<&Table<&M::m_kCSVLanguage_zh>>("m_kCSVLanguage_zh")
      .Property<&Table<&M::m_kCSVLanguage_cht>>("m_kCSVLanguage_cht")
      .Property<&Table<&M::m_kCSVLanguage_en>>("m_kCSVLanguage_en")
      .Property<&Table<&M::m_kCSVLanguage_kor>>("m_kCSVLanguage_kor")
      .Property<&Table<&M::m_kCSVLanguage_jp>>("m_kCSVLanguage_jp")
      .Property<&Table<&M::m_kCSVLanguage_pt>>("m_kCSVLanguage_pt")
      .Property<&Table<&M::m_kCSVLanguage_fra>>("m_kCSVLanguage_fra")
      .Property<&Table<&M::m_kCSVLanguage_spa>>("m_kCSVLanguage_spa")
      .Property<&Table<&M::m_kCSVLanguage_de>>("m_kCSVLanguage_de")
      .Property<&Table<&M::m_kCSVLanguage_ru>>("m_kCSVLanguage_ru")
      .Property<&Table<&M::m_kCSVLanguage_vie>>("m_kCSVLanguage_vie")
      .Property<&Table<&M::m_kCSVLanguage_ind>>("m_kCSVLanguage_ind")
      .Property<&Table<&M::m_kCSVLanguage_th>>("m_kCSVLanguage_th");
}
