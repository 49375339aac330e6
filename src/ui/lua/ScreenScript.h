#pragma once

#include "app/lua/LC_LuaComponent.h"
#include "app/lua/LC_LuaManager.h"
#include "ui/core/UI_Manager.h"

// What the scripts of screens offer to the program. A screen's module may define
//
//   SetUIType(id)          whenever it is opened or shown
//   OnCreate(root, data)   once it is open; the data is what a script gave when it opened the screen
//   OnClose(root)
//   ClearModel()           when all screens are shown again
//   OnExitBattle()         the back key in a battle
//
// A root without a script, or a script without that function, is passed over. Errors are logged.
struct ScreenScript {
  // Opens a screen with the data that a global function of the scripts makes of the values. Without that
  // function nothing opens, and the result is false.
  template <class... A>
  static bool Open(const std::string& screen, std::string_view makeData, const A&... values) {
    const engine::LuaFunction function = LC_LuaManager::Instance()->GetFunction(makeData);
    if (function) UI_Manager::Instance()->LoadUISystemLua(screen, engine::LuaTable(function(values...)));
    return bool(function);
  }
  template <class... A>
  static void Call(const engine::SceneObject& root, const char* function, const A&... arguments) {
    if (const engine::Ref<LC_LuaComponent> script = root.Get<LC_LuaComponent>())
      engine::Guarded(*script, [&] { script->GetLuaFunction(function)(arguments...); });
  }
  // Releases the module after its last call.
  static void Close(engine::SceneObject& root) {
    if (const engine::Ref<LC_LuaComponent> script = root.Get<LC_LuaComponent>())
      engine::Guarded(*script, [&] { script->OnClose(&root); });
  }
};
