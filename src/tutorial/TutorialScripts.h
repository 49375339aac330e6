#pragma once

#include "app/lua/LC_LuaManager.h"
#include "ui/core/UI_Manager.h"
#include "ui/lua/ScreenScript.h"

// What the tutorials ask of scripts. A screen that isn't open and a function that is missing are passed over.
struct TutorialScripts {
  static constexpr const char* overlay = "UI_SYSTEM_BEGINNER_TUTORIAL";  // masks the screen and points
  static constexpr const char* mainScreen = "UI_SYSTEM_MAINCITYUI";
  static constexpr const char* levelUpNotice = "UI_SYSTEM_COMMANDERLEVELUP_NOTICE";

  // What that function of lua_UT_Helper makes of the values, or none.
  template <class... A>
  static engine::LuaTable MakeTable(const std::string& function, const A&... values) {
    return engine::LuaTable(LC_LuaManager::Instance()->GetFunction("lua_UT_Helper." + function)(values...));
  }

  template <class... A>
  static void Tell(const std::string& screen, const char* function, const A&... values) {
    const auto screens = UI_Manager::Instance();
    if (const auto root = screens ? screens->GetUISystem(screen) : nullptr)
      ScreenScript::Call(*root, function, values...);
  }

  // Nothing opens without its data.
  static void Open(const std::string& screen, const engine::LuaTable& data) {
    if (data) UI_Manager::Instance()->LoadUISystemLua(screen, data);
  }

  static void ShowLevelUp(int32_t from, int32_t to) {
    Open(levelUpNotice, MakeTable("CreateCommanderLevelUpTable", from, to));
  }

  // Whether a part of a screen can be pointed at: it and its parent are switched on.
  static bool IsSwitchedOn(const engine::SceneObject* object) {
    if (!object || !object->ActiveSelf()) return false;
    const engine::Transform* parent = object->GetTransform().Parent();
    return !parent || parent->Owner()->ActiveSelf();
  }
};
