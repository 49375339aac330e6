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
  // What a global function of the scripts makes of the values; none without that function.
  static engine::LuaTable MakeTable(std::string_view function, const engine::Value::List& values);
  template <class... A>
  static engine::LuaTable MakeTable(std::string_view function, const A&... values) {
    return MakeTable(function, engine::Value::List{engine::ToValue(values)...});
  }
  // Opens a screen with its data. Without any nothing opens, and the result is false.
  static bool Open(const std::string& screen, const engine::LuaTable& data);
  template <class... A>
  static bool Open(const std::string& screen, std::string_view makeData, const A&... values) {
    return Open(screen, MakeTable(makeData, values...));
  }

  template <class... A>
  static void Call(const engine::SceneObject& root, const char* function, const A&... arguments) {
    if (const engine::Ref<LC_LuaComponent> script = root.Get<LC_LuaComponent>())
      engine::Guarded(*script, [&] { script->GetLuaFunction(function)(arguments...); });
  }
  // By the screen's id. One that isn't open is passed over.
  template <class... A>
  static void Call(const std::string& screen, const char* function, const A&... arguments) {
    const auto screens = UI_Manager::Instance();
    if (const auto root = screens ? screens->GetUISystem(screen) : nullptr)
      Call(*root, function, arguments...);
  }
  // For its result; none while the screen isn't open.
  static engine::LuaFunction Function(const std::string& screen, const std::string& name);
  // Releases the module after its last call.
  static void Close(engine::SceneObject& root) {
    if (const engine::Ref<LC_LuaComponent> script = root.Get<LC_LuaComponent>())
      engine::Guarded(*script, [&] { script->OnClose(&root); });
  }
};
