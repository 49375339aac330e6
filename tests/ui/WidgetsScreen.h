#pragma once

#include "app/lua/LC_LuaComponent.h"
#include "engine/ui/widgets/Toggle.h"
#include "support/BuildPaths.h"
#include "support/SandboxBundles.h"
#include "ui/WidgetFixture.h"

// The sandbox's screen of widgets, which tells the test of pages in place of its script.
struct WidgetsScreen : WidgetFixture {
  WidgetsScreen() {
    OpenSandboxBundles({"commonatlas.bd", "lua/lua_ui.lab"});
    Open("lua/lua.lab",
         {{"lua_Global.lua", "pages = '' function note(page) pages = pages .. page .. ' ' end"}});
    const auto layout = engine::Bundle::Open(BuildPaths::Package() + "/Android/pt_ui.bd")
                            ->Load<SceneObject>("UI_System_Widgets");
    const SceneObject& screen = SceneObject::Copy(*layout, &stage.overlay.GetTransform());
    panel = screen.GetTransform().Child("Panel")->Owner();
    const engine::LuaTable script = screen.Get<LC_LuaComponent>()->LuaModule();
    for (const char* listener : {"OnPage", "OnScrollerChange"}) script.Set(listener, Globals().Get("note"));
    Steps(2);
  }

  template <class T>
  T& Part(const char* path) {
    return WidgetFixture::Part<T>(*panel, path);
  }
  static engine::LuaTable Globals() { return LC_LuaManager::Instance()->LuaState()->Globals(); }
  std::string Pages() {
    const std::string pages = Globals().Get<std::string>("pages");
    Globals().Set("pages", "");
    return pages;
  }
  // Each toggle below it as it shows.
  std::string Dots(const char* path) {
    std::string dots;
    for (const auto& toggle : Part<engine::Transform>(path).Owner()->GetAllBelow<engine::Toggle>())
      dots += toggle->IsOn() ? 'x' : '.';
    return dots;
  }

  Ref<SceneObject> panel;
};
