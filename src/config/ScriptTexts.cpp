// Texts that scripts put together. Each is empty while its script is missing.
#include "app/lua/LC_LuaManager.h"
#include "config/LC_DBHelper.h"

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
