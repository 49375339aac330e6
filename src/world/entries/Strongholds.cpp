#include "world/entries/Strongholds.h"

#include "app/GameMain.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "protocol/March.h"
#include "protocol/World.h"
#include "stores/social/AS_League.h"
#include "stores/world/AS_MiracleWar.h"
#include "ui/core/UI_Manager.h"
#include "world/scene/LC_Scene_World.h"

using engine::TapGesture;
using Protocol::MiracleWarStage;
using enum Protocol::ActionType;

// ---------------------------------------------------------------- the big wonder

void LC_WorldEntry_BigMiracle::RefreshSimpleData(const SimpleInfo& kSimple) {
  LC_WorldEntryBase::RefreshSimpleData(kSimple);
  RefreshEffect();
}

void LC_WorldEntry_BigMiracle::_onMeshLoaded(engine::SceneObject* kMesh) {
  LC_WorldEntryBase::_onMeshLoaded(kMesh);
  RefreshEffect();
}

void LC_WorldEntry_BigMiracle::RefreshEffect() {
  const SimpleInfo info = _currentInfo();
  if (!info) return;
  if (!tEffect) tEffect = m_kMainRoot->Child("ModelNode/Wm_Miracle|/FX_Wm_Miracle_01_02");
  if (tEffect)
    tEffect->Owner()->SetActive(MiracleWarStage(info->miracleStage) != MiracleWarStage::MWS_FightStage);
}

void LC_WorldEntry_BigMiracle::UpdateLogic() {
  if (tEffect) tEffect->Owner()->SetActive(Store<AS_MiracleWar>()->IsCanShowKingWarIcon());
}

void LC_WorldEntry_BigMiracle::OnTap(const TapGesture& kGesture) {
  LC_WorldEntryBase::OnTap(kGesture);
  const SimpleInfo info = _currentInfo();
  if (!info || !LC_WorldManager::Instance()->IsInMyServer()) return;
  switch (MiracleWarStage(info->miracleStage)) {
    case MiracleWarStage::MWS_UnOpenStage:
    case MiracleWarStage::MWS_PrepareStage:
      return UI_Manager::Instance()->LoadUISystem("UI_SYSTEM_KINGWAR_MAIN");
    case MiracleWarStage::MWS_ProtectStage:
      _openMenu({AT_WORLDMAP_KINGWAR_INFO, AT_WORLDMAP_KINGWAR_MANAGER});
      break;
    case MiracleWarStage::MWS_FightStage:
      if (info->occupyInfo && Store<AS_League>()->IsInSameLeague(info->occupyInfo->lid))
        _openMenu(
            {AT_WORLDMAP_KINGWAR_INFO, AT_WORLDMAP_KINGWAR_FORCEINFO, AT_WORLDMAP_LEAGUE_CITY_REINFORCE});
      else
        _openMenu({AT_WORLDMAP_KINGWAR_INFO, AT_WORLDMAP_SPY, AT_WORLDMAP_ATTCK, AT_WORLDMAP_MASS});
      break;
    default:
      break;
  }
  HideUI();
}

// ---------------------------------------------------------------- fortresses

bool LC_WorldEntry_Fortress::_isMine(uint64_t ulOccupier) const {
  const GameMain& game = *GameMain::Instance();
  if (game.IsMyID(ulOccupier)) return true;
  const auto detail = LC_WorldManager::Instance()->GetWorldEntryData(m_ullID)->m_kDetailDataInfo;
  return detail && detail->detail_colony &&
         std::ranges::any_of(detail->detail_colony->sharedUser,
                             [&](const auto& user) { return game.IsMyID(user->userID); });
}

void LC_WorldEntry_Fortress::OnTap(const TapGesture& kGesture) {
  LC_WorldEntryBase::OnTap(kGesture);
  const SimpleInfo info = _currentInfo();
  if (info && info->uid != 0 && _isMine(info->uid))
    _openMenu({AT_WORLDMAP_CHECK_MY_FORT});
  else
    _openMenu({AT_WORLDMAP_CHECK_MY_FORT, AT_WORLDMAP_SPY, AT_WORLDMAP_ATTCK, AT_WORLDMAP_MASS});
}

void LC_WorldEntry_Fortress::GetValidActionTypeList(Actions& kActions) const {
  if (_currentInfo()) kActions.push_back(AT_WORLDMAP_ATTCK);
}

// ---------------------------------------------------------------- palaces and manors

void LC_WorldEntry_UndergroundPalace::OnTap(const TapGesture& kGesture) {
  LC_WorldEntryBase::OnTap(kGesture);
  const SimpleInfo info = _currentInfo();
  if (!info || !LC_WorldManager::Instance()->IsInMyServer()) return;
  _openMenu({_hasMyMarch(*info) ? AT_MISC_SHOWPALACE : AT_WORLDMAP_EXPLORE});
  HideUI();
}

void LC_WorldEntry_LeagueManor::OnTap(const TapGesture& kGesture) {
  LC_WorldEntryBase::OnTap(kGesture);
  UI_Manager::Instance()->LoadUISystem("UI_SYSTEM_MAP_ACTION");
}

void LC_WorldEntry_LeagueManor::GetValidActionTypeList(Actions& kActions) const {
  if (_currentInfo()) kActions.push_back(AT_WORLDMAP_LEAGUEMANOR);
}

// ---------------------------------------------------------------- stations

void LC_WorldEntry_Stationed::Init() {
  LC_WorldEntryBase::Init();
  Store<AS_League>()->AddNotify(engine::Bind<&LC_WorldEntry_Stationed::_onLeagueChange>(this));
}

void LC_WorldEntry_Stationed::UnInit() {
  LC_WorldEntryBase::UnInit();
  Store<AS_League>()->RemoveNotify(engine::Bind<&LC_WorldEntry_Stationed::_onLeagueChange>(this));
}

void LC_WorldEntry_Stationed::OnTap(const TapGesture& kGesture) {
  LC_WorldEntryBase::OnTap(kGesture);
  const SimpleInfo info = _currentInfo();
  if (!info || !LC_WorldManager::Instance()->IsInMyServer()) return;
  if (LC_Scene_World::OpenCityWarPanel(info->tileId, m_ullID))
    return engine::Log::Info(engine::Concat("Station ", m_ullID, " in a city's war on tile ", info->tileId));

  if (GameMain::Instance()->IsMyID(info->uid))
    _openMenu({AT_MISC_RECALL});
  else if (Store<AS_League>()->IsMyFriend(info->uid))
    _openMenu({AT_WORLDMAP_PLAYERINFO});
  else
    _openMenu({AT_WORLDMAP_PLAYERINFO, AT_WORLDMAP_SPY, AT_WORLDMAP_ATTCK});
  HideUI();
}

void Describe(engine::Class<LC_WorldEntry_BigMiracle>& type) {
  type.Base<LC_WorldEntryBase>();
}
void Describe(engine::Class<LC_WorldEntry_Fortress>& type) {
  type.Base<LC_WorldEntryBase>();
}
void Describe(engine::Class<LC_WorldEntry_UndergroundPalace>& type) {
  type.Base<LC_WorldEntryBase>();
}
void Describe(engine::Class<LC_WorldEntry_LeagueManor>& type) {
  type.Base<LC_WorldEntryBase>();
}
void Describe(engine::Class<LC_WorldEntry_Stationed>& type) {
  type.Base<LC_WorldEntryBase>();
}
