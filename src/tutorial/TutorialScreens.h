#pragma once

#include "ui/lua/ScreenScript.h"

// The screens that the tutorials and guides share.
struct TutorialScreens {
  static constexpr const char* overlay = "UI_SYSTEM_BEGINNER_TUTORIAL";  // masks the screen and points
  static constexpr const char* mainScreen = "UI_SYSTEM_MAINCITYUI";
  static constexpr const char* levelUpNotice = "UI_SYSTEM_COMMANDERLEVELUP_NOTICE";

  static void ShowLevelUp(int32_t from, int32_t to) {
    ScreenScript::Open(levelUpNotice, "lua_UT_Helper.CreateCommanderLevelUpTable", from, to);
  }

  // Whether a part of a screen can be pointed at: it and its parent are switched on.
  static bool IsSwitchedOn(const engine::SceneObject* object) {
    if (!object || !object->ActiveSelf()) return false;
    const engine::Transform* parent = object->GetTransform().Parent();
    return !parent || parent->Owner()->ActiveSelf();
  }
};
