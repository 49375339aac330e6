/*
 * Passes the battle's messages to the script of its screen, and closes a screen only if the
 * manager reports it open. While there is no manager, a screen counts as closed.
 */
#pragma once

#include "ui/lua/ScreenScript.h"

// The battle's screens are scripts. It goes on without them.
struct BattleScripts {
  static constexpr const char* battleScreen = "UI_SYSTEM_BattleECS";

  template <class... A>
  static void TellScreen(const char* function, const A&... values) {
    ScreenScript::Call(battleScreen, function, values...);
  }
  static bool IsOpen(const std::string& screen) {
    const auto screens = UI_Manager::Instance();
    return screens && screens->IsUIOpened(screen);
  }
  static void Close(const std::string& screen) {
    if (IsOpen(screen)) UI_Manager::Instance()->UnLoadUISystem(screen);
  }
};
