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
  type.Scriptable()
      .StaticProperty<&H::Instance>()
      .Static<&H::GetString>()
      .Static<&H::GetQualityString>()
      .Method<&GetBuffName>()
      .Method<&GetBuffNameColor>()
      .Method<&H::GetBuffCSVID>()
      .Static<&H::GetTipsString>()
      .Static<&H::GetItemColorTipsString>()
      .Static<&H::GetItemName>()
      .Method<&H::Init>()
      .Method<&H::GetHeroRankCSVID>()
      .Method<&H::GetHeroStarCSVID>()
      .Method<&H::GetWorldEntryLevelUpEntryCSVID>()
      .Method<&H::GetWorldEntryLevelUpEntry>()
      .Method<&H::GetWorldEntryLevelUpEntryBySimpleData>()
      .Method<&H::GetCapitalCityEntryID>()
      .Method<&H::GetBuildingLevelUpEntry>()
      .Static<&H::GetBuildingAllLevelDataEntry>()
      .Static<&H::GetBuildingDispatchEvent>()
      .Method<&GetUnlockBuildingMaxCount>()
      .Static<&H::GetItemEntryListByItemSubType>()
      .Method<&H::GetAllHeroEquipmentItemList>()
      .Method<&H::IsActiveSkill>()
      .Method<&H::GetTechFuncCount>()
      .Method<&H::GetTechBaseID>()
      .Method<&H::IncludeTech>()
      .Method<&H::GetHeroEntry>()
      .Method<&GetAllHeroIDList>()
      .Method<&H::GetHeadBoxData>()
      .Method<&H::GetMircleTitleConfig>()
      .Method<&H::GetTaskSimpleEntryList>()
      .Static<&H::IsEqual>()
      .Method<&H::CheckEquipFavorites>()
      .Method<&H::AddEquipFavorites>()
      .Method<&H::RemoveEquipFavorites>()
      .Method<&H::GetAllEquipFavorites>()
      .Method<&H::SaveEquipFavorites>();
}

void Describe(engine::Class<LC_DBHelper::TaskSimpleEntry>& type) {
  using T = LC_DBHelper::TaskSimpleEntry;
  type.Scriptable()
      .New<>()
      .Field<&T::ID>()
      .Field<&T::TaskTab>()
      .Field<&T::TaskType>()
      .Field<&T::PushPriority>();
}
