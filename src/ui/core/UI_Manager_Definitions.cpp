// The scripts' definitions of screens.
#include "app/lua/LC_LuaManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "ui/core/UI_Manager.h"

using engine::Concat;
using engine::Log;
using engine::LuaTable;
using engine::Value;

// Scripts write whole numbers as such or as texts.
static std::string TextOf(const Value& value) {
  return value.IsNumber() ? engine::ToText(value.Number()) : value.Text();
}

static int32_t NumberOf(const LuaTable& row, const char* field, int32_t unlessGiven) {
  const Value value = row.Get(field);
  return value.IsNone() ? unlessGiven : engine::ParseNumber<int32_t>(TextOf(value));
}

// Throws for a row that holds something else.
static UI_Manager::UIDefine ReadDefine(const Value& value) {
  const LuaTable row(value);
  if (!row) throw std::invalid_argument("it is no table");
  const UI_Manager::UIDefine absent;
  return {.Path = row.Get("path").IsNone() ? std::string() : TextOf(row.Get("path")),
          .UIType = NumberOf(row, "uiType", absent.UIType),
          .Gfx = NumberOf(row, "gfx", absent.Gfx),
          .isFullScreen = NumberOf(row, "isFullScreen", absent.isFullScreen) > 0,
          .returnKeyLocked = NumberOf(row, "returnKeyLocked", absent.returnKeyLocked)};
}

void UI_Manager::_loadUIDefine() {
  LC_LuaManager& scripts = *LC_LuaManager::Instance();
  for (const char* file : {"ui/ui_define.lua", "ui/ui_type.lua"})
    engine::Guarded(*this, [&] { scripts.DoFile(file); });

  m_kUIDefineDictionary.Clear();
  const LuaTable defines = scripts.LuaState()->Globals().Table("enum_UIType");
  for (const auto& [key, row] : defines.Pairs()) {
    const std::string id = TextOf(key);
    try {
      if (!m_kUIDefineDictionary.Add(id, ReadDefine(row))) Log::Error(Concat("发现重复ui_define: ", id));
    } catch (const std::exception& error) {
      Log::Error(Concat("enum_UIType: ", id, ": ", error.what()));
    }
  }
}
