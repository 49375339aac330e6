// Screens that scripts build, and the world.
#include "app/lua/LC_LuaHelper.h"
#include "app/lua/LC_LuaManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/Pv_SceneLoaderBackGround.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "city/statues/LC_StatueObject.h"
#include "protocol/Common.h"
#include "stores/player/AS_UserInfo.h"
#include "tutorial/recommended/LC_RecTutorialManager.h"
#include "ui/core/UI_Manager.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/lua/ScreenScript.h"
#include "world/entries/LC_WorldEntryBase.h"
#include "world/marches/LC_GlobalActionManager.h"
#include "world/marches/MarchMenu.h"
#include "world/marches/RD_WorldLineBase.h"
#include "world/scene/LC_Scene_World.h"

using engine::Ref;

static bool IsShown(SceneType type) {
  return LC_SceneManager::Instance()->GetCurrentShowSceneType() == type;
}

// ---------------------------------------------------------------- screens

bool UI_Helper::ShowChangeNameFirst() {
  const Ref<AS_UserInfo> user = Store<AS_UserInfo>();
  if (!user || user->m_bUseChangeName) return false;
  if (!ScreenScript::Open("UI_SYSTEM_CHANGENAME", "lua_UT_Helper.CreateTutorialData", 1, 1)) return false;
  LC_RecTutorialManager::Instance()->StartChaneName();
  return true;
}

void UI_Helper::ShowGetItemWindow(const std::vector<std::shared_ptr<Reward>>& itemList, bool bOnMianui) {
  ScreenScript::Open("UI_SYSTEM_ANIMATOR_ITEM", "BuildGetItemTable", itemList, bOnMianui);
}

void UI_Helper::ShowSceneLoaderBackGround() {
  if (const auto background = Pv_SceneLoaderBackGround::Instance()) background->ShowOrHide(true, false);
}

// ---------------------------------------------------------------- the world and the city

void UI_Helper::OnMapActionClose(uint64_t entryID) {
  const auto entry = LC_WorldManager::Instance()->GetWorldEntryData(entryID);
  if (entry && entry->m_kVisibleData && IsShown(SceneType::ST_WORLD)) entry->m_kVisibleData->ShowUI();
}

void UI_Helper::OpenMapAction(uint64_t gActionID) {
  const Ref<LC_GlobalAction_Base> march = LC_GlobalActionManager::Instance()->FindAction(gActionID);
  const Ref<RD_WorldLineBase> line = march ? march->m_kWorldLine : nullptr;
  if (!line || !line->m_kTip) return;
  if (const Ref<LC_Scene_World> world = LC_SceneManager::Instance()->GetWorldScene()) world->CloseMapAction();
  LC_LuaHelper::CallMoveMapAction(line->m_kTip->Owner(), gActionID, ActionsAtRow(*march));
}

bool UI_Helper::IsStatue() {
  const Ref<LC_Scene_MainCity> city =
      IsShown(SceneType::ST_MAIN_CITY) ? LC_SceneManager::Instance()->GetMainCity() : nullptr;
  return city && dynamic_cast<LC_StatueObject*>(city->CurSelectCityObject().Get());
}
