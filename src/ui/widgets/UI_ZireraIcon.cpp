#include "ui/widgets/UI_ZireraIcon.h"

#include "app/GameMain.h"
#include "app/lua/LC_LuaComponent.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "config/LC_DBHelper.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "net/NW_Request.h"
#include "protocol/Player.h"
#include "protocol/WorldEntries.h"
#include "stores/LC_UserInfoManager.h"
#include "ui/core/UI_Manager.h"
#include "world/data/LC_WorldManager.h"
#include "world/entries/LC_WorldEntryBase.h"
#include "world/marches/LC_GlobalActionManager.h"
#include "world/marches/RD_WorldLineBase.h"

using engine::Ref;
using engine::SceneObject;

static constexpr const char* fightScreen = "UI_SYSTEM_RTX";

template <class F>
static void ForEachLine(F visit) {
  for (const auto& march : LC_GlobalActionManager::Instance()->GetAllActionList())
    if (march && march->m_kWorldLine) visit(*march->m_kWorldLine);
}

void UI_ZireraIcon::Init() {
  m_bBeginUpdate = false;
  m_bFinish = false;
  m_fZireraTick = 0;
}

void UI_ZireraIcon::OnZireraClick() {
  Init();
  m_bBeginUpdate = true;
  _requestReport();
}

void UI_ZireraIcon::Update() {
  if (!m_bBeginUpdate || m_bFinish) return;
  if (m_fZireraTick > 1) {
    _requestReport();
    m_fZireraTick = 0;
  }
  m_fZireraTick += engine::Clock::Delta();
}

void UI_ZireraIcon::_requestReport() {
  NW_Request::Send("getbattlereport", {NW_Param::Int("tileid", m_iTileID)},
                   engine::Bind<&UI_ZireraIcon::HandleZireraInfo>(this));
}

void UI_ZireraIcon::HideIcon() {
  m_kImage->Owner()->SetActive(false);
}
void UI_ZireraIcon::ShowIcon() {
  m_kImage->Owner()->SetActive(true);
}

void UI_ZireraIcon::OnZireraBegin() {
  HideIcon();
  ForEachLine([&](RD_WorldLineBase& line) { line.OnZireraBegin(m_iTileID); });
  LC_WorldManager::Instance()->HideWorldEntry(m_iTileID);
  UI_Manager::Instance()->LoadUISystem(fightScreen, engine::Bind<&UI_ZireraIcon::_onScreenOpen>(this));
}

void UI_ZireraIcon::_onScreenOpen(SceneObject* kRoot) {
  const Ref<LC_LuaComponent> script = kRoot->Get<LC_LuaComponent>();
  const GameMain& game = *GameMain::Instance();
  script->GetLuaFunction("SetUIZireraIcon")(this);
  script->GetLuaFunction("SetMyIcon")(game.GetPlayerId());
  script->GetLuaFunction("SetMyName")(game.GetPlayerName());

  const auto entry = LC_WorldManager::Instance()->GetWorldEntryData(m_iTileID);
  if (!entry || !entry->GetSimpleData() || !entry->GetSimpleData()->dataEntry) return;
  const Protocol::ST_WorldDataSimpleInfo_PB& info = *entry->GetSimpleData();
  std::string name;
  if (Protocol::IsMainCity(info)) {
    std::shared_ptr<Protocol::ST_WorldCharSimple_PB> owner;
    if (LC_UserInfoManager::Instance()->GetSimpleUserInfo(info.uid, owner)) name = owner->userName;
    script->GetLuaFunction("SetEnemyIcon")(info.uid, true);
  } else {
    const int32_t kind = Protocol::EntryID(info);
    if (const auto* row =
            LC_DBHelper::Instance()->GetWorldEntryLevelUpEntry(kind, Protocol::EntryLevel(info)))
      name = LC_DBHelper::GetString(row->Name);
    script->GetLuaFunction("SetEnemyIcon")(kind, false);
  }
  script->GetLuaFunction("SetEnemyName")(name);
}

void UI_ZireraIcon::OnZireraFinish() {
  if (m_bFinish) return;
  m_bFinish = true;
  LC_WorldManager::Instance()->ShowWorldEntry(m_iTileID);
  UI_Manager::Instance()->UnLoadUISystem(fightScreen);
  ForEachLine([&](RD_WorldLineBase& line) { line.OnZireraEnd(m_iTileID); });
  // Last: this may destroy it.
  UT_PrefabPoolManager::Instance()->Dealloc(UT_PrefabPoolManager::PrefabType::PT_UI, Owner());
}

void Describe(engine::Class<UI_ZireraIcon>& type) {
  using T = UI_ZireraIcon;
  type.Base<engine::Behaviour>()
      .Scriptable()
      .Field<&T::m_kImage>()
      .Field<&T::m_kFollow>()
      .Field<&T::m_iTileID>()
      .Method<&T::Init>()
      .Method<&T::OnZireraClick>()
      .Method<&T::OnZireraBegin>()
      .Method<&T::OnZireraFinish>()
      .Method<&T::HideIcon>()
      .Method<&T::ShowIcon>()
      .Method<&T::ClearIcon>()
      .Method<&T::Update>()
      .Method<&T::HandleZireraInfo>();
}
