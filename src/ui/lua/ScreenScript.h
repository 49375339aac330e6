#pragma once

#include "app/lua/LC_LuaComponent.h"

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
