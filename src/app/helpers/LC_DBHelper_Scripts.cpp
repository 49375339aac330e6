// Texts that scripts put together, each empty while its script is missing, and what scripts see of the class.
#include "app/lua/LC_LuaManager.h"
#include "config/LC_DBHelper.h"
#include "engine/core/Class.h"
#include "protocol/World.h"

using engine::Value;

namespace {

std::string TextOf(const Value& value) {
  return value.IsText() ? value.Text() : std::string();
}

// The two tables that scripts make of a tip's arguments; none for what is missing.
Value::List CreateTipsData(const std::vector<std::string>& kTexts, const std::vector<int32_t>& kIDs) {
  Value::List tables =
      LC_LuaManager::Instance()->GetFunction("lua_UT_Helper.CreateTipsData").All(kTexts, kIDs);
  tables.resize(2);
  return tables;
}

}  // namespace

std::string LC_DBHelper::GetTipsString(int32_t iLanguageID, const std::vector<std::string>& kTexts,
                                       const std::vector<int32_t>& kIDs) {
  const Value::List data = CreateTipsData(kTexts, kIDs);
  return TextOf(
      LC_LuaManager::Instance()->GetFunction("lua_LC_DBHelper.GetTipsString")(iLanguageID, data[0], data[1]));
}

std::string LC_DBHelper::GetItemColorTipsString(int32_t iLanguageID, const std::vector<std::string>& kTexts,
                                                const std::vector<int32_t>& kItemIDs) {
  const Value::List data = CreateTipsData(kTexts, kItemIDs);
  if (data[0].IsNone() || data[1].IsNone()) return {};
  return TextOf(LC_LuaManager::Instance()->GetFunction("lua_LC_DBHelper.GetItemColorTipsString")(
      iLanguageID, data[0], data[1]));
}

std::string LC_DBHelper::GetItemName(int32_t iItemID) {
  if (iItemID < 1) return {};
  return TextOf(LC_LuaManager::Instance()->GetFunction("lua_LC_DBHelper.GetItemName")(iItemID));
}

namespace {

// Scripts keep their list of arguments as it is.
std::string GetBuffName(const LC_DBHelper& helper, const std::string& name,
                        std::vector<std::string> arguments) {
  return helper.GetBuffName(name, arguments);
}
std::string GetBuffNameColor(const LC_DBHelper& helper, const std::string& name, const std::string& color,
                             std::vector<std::string> arguments) {
  return helper.GetBuffNameColor(name, color, arguments);
}
engine::Value GetUnlockBuildingMaxCount(const LC_DBHelper& helper, int32_t mainCityLevel) {
  const auto* counts = helper.GetUnlockBuildingMaxCount(mainCityLevel);
  return counts ? engine::ToValue(*counts) : engine::Value();
}
// The list with those that it lacked.
std::vector<uint32_t> GetAllHeroIDList(const LC_DBHelper& helper, std::vector<uint32_t> list) {
  helper.GetAllHeroIDList(list);
  return list;
}

}  // namespace

void Describe(engine::Class<LC_DBHelper>& type) {
  using H = LC_DBHelper;
  type.StaticProperty<&H::Instance>("Instance")
      .Static<&H::GetString>("GetString")
      .Static<&H::GetQualityString>("GetQualityString")
      .Method<&GetBuffName>("GetBuffName")
      .Method<&GetBuffNameColor>("GetBuffNameColor")
      .Method<&H::GetBuffCSVID>("GetBuffCSVID")
      .Static<&H::GetTipsString>("GetTipsString")
      .Static<&H::GetItemColorTipsString>("GetItemColorTipsString")
      .Static<&H::GetItemName>("GetItemName")
      .Method<&H::Init>("Init")
      .Method<&H::GetHeroRankCSVID>("GetHeroRankCSVID")
      .Method<&H::GetHeroStarCSVID>("GetHeroStarCSVID")
      .Method<&H::GetWorldEntryLevelUpEntryCSVID>("GetWorldEntryLevelUpEntryCSVID")
      .Method<&H::GetWorldEntryLevelUpEntry>("GetWorldEntryLevelUpEntry")
      .Method<&H::GetWorldEntryLevelUpEntryBySimpleData>("GetWorldEntryLevelUpEntryBySimpleData")
      .Method<&H::GetCapitalCityEntryID>("GetCapitalCityEntryID")
      .Method<&H::GetBuildingLevelUpEntry>("GetBuildingLevelUpEntry")
      .Static<&H::GetBuildingAllLevelDataEntry>("GetBuildingAllLevelDataEntry")
      .Static<&H::GetBuildingDispatchEvent>("GetBuildingDispatchEvent")
      .Method<&GetUnlockBuildingMaxCount>("GetUnlockBuildingMaxCount")
      .Static<&H::GetItemEntryListByItemSubType>("GetItemEntryListByItemSubType")
      .Method<&H::GetAllHeroEquipmentItemList>("GetAllHeroEquipmentItemList")
      .Method<&H::IsActiveSkill>("IsActiveSkill")
      .Method<&H::GetTechFuncCount>("GetTechFuncCount")
      .Method<&H::GetTechBaseID>("GetTechBaseID")
      .Method<&H::IncludeTech>("IncludeTech")
      .Method<&H::GetHeroEntry>("GetHeroEntry")
      .Method<&GetAllHeroIDList>("GetAllHeroIDList")
      .Method<&H::GetHeadBoxData>("GetHeadBoxData")
      .Method<&H::GetMircleTitleConfig>("GetMircleTitleConfig")
      .Method<&H::GetTaskSimpleEntryList>("GetTaskSimpleEntryList")
      .Static<&H::IsEqual>("IsEqual")
      .Method<&H::CheckEquipFavorites>("CheckEquipFavorites")
      .Method<&H::AddEquipFavorites>("AddEquipFavorites")
      .Method<&H::RemoveEquipFavorites>("RemoveEquipFavorites")
      .Method<&H::GetAllEquipFavorites>("GetAllEquipFavorites")
      .Method<&H::SaveEquipFavorites>("SaveEquipFavorites");
}

void Describe(engine::Class<LC_DBHelper::TaskSimpleEntry>& type) {
  using T = LC_DBHelper::TaskSimpleEntry;
  type.Field<&T::ID>("ID")
      .Field<&T::TaskTab>("TaskTab")
      .Field<&T::TaskType>("TaskType")
      .Field<&T::PushPriority>("PushPriority");
}
