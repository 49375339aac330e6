#include "app/GameMain.h"
#include "app/lua/LC_LuaManager.h"
#include "stores/AS_UserInfo.h"
#include "ui/core/UI_Manager.h"
#include "ui/helpers/UI_Helper.h"

bool UI_Helper::ShowChangeNameFirst() {
  const engine::Ref<AS_UserInfo> user = GameMain::Instance()->m_kAS_UserInfo;
  if (!user || user->m_bUseChangeName) return false;
  const engine::LuaFunction create =
      LC_LuaManager::Instance()->GetFunction("lua_UT_Helper.CreateTutorialData");
  if (!create) return false;
  UI_Manager::Instance()->LoadUISystemLua("UI_SYSTEM_CHANGENAME", engine::LuaTable(create(1, 1)));
  return true;
}
