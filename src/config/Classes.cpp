#include "config/Classes.h"

#include <array>
#include <cstdlib>
#include <utility>

#include "config/LC_DBManager.h"
#include "engine/core/Class.h"

namespace {

using engine::Call;

// The cells of all rows are read and written by a few functions, one for each kind and place in the row. With
// functions of its own for each of the 1,256 columns this file would take a minute to compile.
struct Access {
  void (*read)(void* row, Call& call);
  void (*write)(void* row, Call& call);
};

void Read(const int32_t& cell, Call& call) {
  call.GiveInt(cell);
}
void Read(const float& cell, Call& call) {
  call.GiveNumber(cell);
}
void Read(const std::string_view& cell, Call& call) {
  call.GiveText(cell);
}
void Write(int32_t& cell, Call& call) {
  cell = call.Int(0);
}
void Write(float& cell, Call& call) {
  cell = static_cast<float>(call.Number(0));
}
void Write(std::string_view& cell, Call& call) {
  cell = engine::detail::KeepText(call.Text(0));
}

template <class V, size_t offset>
V& Cell(void* row) {
  return *reinterpret_cast<V*>(static_cast<std::byte*>(row) + offset);
}

template <class V, size_t... place>
constexpr std::array<Access, sizeof...(place)> AccessByPlace(std::index_sequence<place...>) {
  return {Access{[](void* row, Call& call) { Read(Cell<V, place * alignof(V)>(row), call); },
                 [](void* row, Call& call) { Write(Cell<V, place * alignof(V)>(row), call); }}...};
}

constexpr size_t longestRow = 1024;

template <class V>
const Access& AccessTo(const ConfigTable::Column& column) {
  static constexpr auto access = AccessByPlace<V>(std::make_index_sequence<longestRow / alignof(V)>());
  return access[column.offset / alignof(V)];
}

const Access& AccessOf(const ConfigTable::Column& column) {
  switch (column.kind) {
    case ConfigTable::Kind::Integer:
      return AccessTo<int32_t>(column);
    case ConfigTable::Kind::Real:
      return AccessTo<float>(column);
    default:
      return AccessTo<std::string_view>(column);
  }
}

// All zeros: every number is 0 and every text empty.
engine::Value MakeRow(size_t size, const engine::ClassInfo* type) {
  return engine::Record{std::shared_ptr<void>(std::calloc(1, size), std::free), type};
}
template <class Row>
engine::Value New() {
  return MakeRow(sizeof(Row), engine::classOf<Row>);
}

template <class... Table>
void RegisterRows(std::tuple<Table*...>*) {
  (engine::Register<typename Table::DataEntry>("CF_" + std::string(Table::shape.name) + ".DataEntry"), ...);
}

}  // namespace

// Of the rows of every table.
template <class Row>
requires std::same_as<typename Row::Table::DataEntry, Row>
void Describe(engine::Class<Row>& type) {
  static_assert(sizeof(Row) <= longestRow);
  type.template Static<&New<Row>>("New");
  for (const ConfigTable::Column& column : Row::Table::shape.columns) {
    const Access& access = AccessOf(column);
    type.Field(column.name, {access.read}, {access.write});
  }
}

void Describe(engine::Class<DatabaseReader>& type) {
  using R = DatabaseReader;
  type.Property<&R::HasRows>("HasRows")
      .Method<&R::Read>("Read")
      .Method<&R::GetInt32>("GetInt32")
      .Method<&R::GetFloat>("GetFloat")
      .Method<&R::GetText>("GetText")
      .Method<&R::Close>("Close");
}

void Describe(engine::Class<ConfigTable>& type) {
  type.Property<[](const ConfigTable& table) { return table.m_bInit; }>("m_bInit")
      .Method<&ConfigTable::RowForScripts>("GetEntryPtr")
      .Method<&ConfigTable::ContainsID>("ContainsID");
}

template <auto Field>
static ConfigTable* Table(const LC_DBManager& manager) {
  return manager.*Field;
}

void Describe(engine::Class<LC_DBManager>& type) {
  using M = LC_DBManager;
  type.StaticProperty<&M::Instance>("Instance")
      .Constant("m_kDBBundleName", M::m_kDBBundleName)
      .Constant("m_kMakeHotUpdateName", M::m_kMakeHotUpdateName)
      .Constant("m_kDBAssetPath", M::m_kDBAssetPath)
      .Static<&M::asyncInitCSVCost>("asyncInitCSVCost")
      .Static<&M::m_kNewResourcesDataMap>("m_kNewResourcesDataMap")
      .Field<&M::m_bInit>("m_bInit")
      .Method<&M::InitFromHotFix>("InitFromHotFix")
      .Method<&M::InitAsync>("InitAsync")
      .Method<&M::IsAsyncLoadFinish>("IsAsyncLoadFinish")
      .Method<&M::UnInit>("UnInit")
      .Method<&M::Init>("Init")
      .Method<&M::ReInit>("ReInit")
      .Method<&M::Init_WithEditor>("Init_WithEditor")
      .Method<&M::Init_Language>("Init_Language")
      .Method<&M::Query>("Query")
      .Method<&M::GetEntryPtr>("GetEntryPtr")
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

void RegisterConfigClasses() {
  engine::Register<DatabaseReader>("DatabaseReader");
  engine::Register<ConfigTable>("ConfigTable");
  engine::Register<LC_DBManager>("LC_DBManager");
  RegisterRows(static_cast<AllTables*>(nullptr));
}
