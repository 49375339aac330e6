// What the battle tells its screen, which is a script.
#include "app/lua/LC_LuaManager.h"
#include "battle/replay/world/BattleController.h"
#include "engine/graphics/Screen.h"
#include "ui/core/UI_Manager.h"

void BattleController::InitAndLoadUI() {
  const engine::LuaFunction create =
      LC_LuaManager::Instance()->GetFunction("lua_UT_Helper.CreateECSBattleInitData");
  const engine::LuaTable data(create());
  if (!data) return;
  const engine::Ref<UI_Manager> screens = UI_Manager::Instance();
  screens->HideSystemUI("UI_SYSTEM_MAINCITYUI");
  screens->LoadUISystemLua("UI_SYSTEM_BattleECS", data);
}

void BattleController::SetScreenOrientation(bool landscape) {
  engine::Screen::Current().SetLandscape(landscape);
}
