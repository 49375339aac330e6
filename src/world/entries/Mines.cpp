#include "world/entries/Mines.h"

#include "app/GameMain.h"
#include "engine/core/Class.h"
#include "protocol/March.h"
#include "protocol/World.h"
#include "stores/social/AS_League.h"
#include "world/data/LC_WorldManager.h"

using Actions = LC_WorldEntryBase::Actions;
using enum Protocol::ActionType;

static const engine::Vector3 putAway{-1000, -1000, -1000};

// What can be done with a mine, by who gathers there.
static Actions MenuOf(uint64_t gatherer, Protocol::ActionType info, const Actions& withAlly) {
  if (gatherer == 0) return {info, AT_WORLDMAP_COLLECT};
  if (GameMain::Instance()->IsMyID(gatherer)) return {info, AT_MISC_RECALL};
  if (Store<AS_League>()->IsMyFriend(gatherer)) return withAlly;
  return {info, AT_WORLDMAP_SPY, AT_WORLDMAP_ATTCK};
}

void LC_WorldEntry_Mine::RefreshSimpleData(const SimpleInfo& kSimple) {
  LC_WorldEntryBase::RefreshSimpleData(kSimple);
  if (!LC_WorldManager::Instance()->IsInMyServer()) GetTransform().SetLocalPosition(putAway);
}

bool LC_WorldEntry_Mine::IsPutAway() const {
  return GetTransform().LocalPosition() == putAway;
}

void LC_WorldEntry_Mine::OnTap(const engine::TapGesture& kGesture) {
  LC_WorldEntryBase::OnTap(kGesture);
  if (_showGuide(Guide::Mine)) return;
  const SimpleInfo info = _currentInfo();
  if (!info || !LC_WorldManager::Instance()->IsInMyServer()) return;
  _openMenu(MenuOf(info->uid, AT_MISC_MINE_INFO, {AT_MISC_MINE_INFO}));
  HideUI();
}

void LC_WorldEntry_Mine::GetValidActionTypeList(Actions& kActions) const {
  if (_currentInfo()) kActions.push_back(AT_WORLDMAP_COLLECT);
}

void LC_WorldEntry_MultiMine::OnTap(const engine::TapGesture& kGesture) {
  LC_WorldEntryBase::OnTap(kGesture);
  if (_showGuide(Guide::Mine)) return HideUI();
  const SimpleInfo info = _currentInfo();
  if (!info || !LC_WorldManager::Instance()->IsInMyServer()) return;
  _openMenu(MenuOf(info->uid, AT_MISC_MULTI_MINE_INFO,
                   {AT_MISC_MULTI_MINE_INFO, _hasMyMarch(*info) ? AT_MISC_RECALL : AT_WORLDMAP_COLLECT}));
  HideUI();
}

void Describe(engine::Class<LC_WorldEntry_Mine>& type) {
  type.Base<LC_WorldEntryBase>();
}
void Describe(engine::Class<LC_WorldEntry_MultiMine>& type) {
  type.Base<LC_WorldEntryBase>();
}
