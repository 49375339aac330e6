#include "city/buildings/kinds/LC_Building_EventHub.h"

#include "city/titles/Bubbles.h"
#include "city/titles/UI_BuildingTitle.h"
#include "config/LC_DBManager.h"
#include "stores/economy/AS_DailyAward.h"
#include "stores/economy/AS_Supply.h"
#include "tutorial/beginner/LC_BeginnerTutorialManager.h"
#include "ui/core/UI_Manager.h"
#include "ui/lua/ScreenScript.h"

namespace {

constexpr int32_t supplyLevelRow = 159, airdropLevelRow = 163;

// The row of GameConfig names a level of the main building.
bool HasReached(int32_t levelRow) {
  const auto* row = LC_DBManager::Instance()->m_kCSVGameConfig->GetEntryPtr(levelRow);
  return row && Store<AS_Building>() && Store<AS_Building>()->GetMainCityLevel() >= row->ValueInt;
}

bool OffersAward() {
  return Store<AS_DailyAward>()->CanDailyAwardGet();
}

bool OffersSupply() {
  return !OffersAward() && Store<AS_Supply>()->CanFreeSupply();
}

void OpenAward() {
  constexpr int32_t dailySignPage = 6;
  ScreenScript::Open("UI_SYSTEM_WALFARE", "lua_UT_Helper.CreateWalfareEntryTable", dailySignPage);
}

void OpenSupply() {
  UI_Manager::Instance()->LoadUISystem("UISYSTEM_SUPPLY_MAIN");
}

}  // namespace

LC_Building_EventHub::LC_Building_EventHub()
    : BuildingKind({.hasLevels = false, .offers = {AT_MISC_DAILY_AWARD}, .works = Always}) {}

void LC_Building_EventHub::Init(const AS_Building::Entry& entry, bool bColliderEnable) {
  BuildingKind::Init(entry, bColliderEnable);
  _listenTo(Store<AS_DailyAward>(), engine::Bind<&LC_Building_EventHub::_refreshButtons>(this));
  _listenTo(Store<AS_Supply>(), engine::Bind<&LC_Building_EventHub::_refreshButtons>(this));
}

void LC_Building_EventHub::GetValidActionTypeList(ActionTypes& list) {
  BuildingKind::GetValidActionTypeList(list);
  if (m_iBuildingLevel < 1) return;
  if (HasReached(supplyLevelRow)) list.push_back(AT_MISC_SUPPLY);
  if (HasReached(airdropLevelRow)) list.push_back(AT_MISC_AIRDROP);
}

void LC_Building_EventHub::_refreshAction() {
  BuildingKind::_refreshAction();
  if (LC_BeginnerTutorialManager::Instance()->InTutorial()) return;
  _refreshButtons();
  m_kUI_DailyAward.Offer(OffersAward(), "UI_Building_CommonTitle", [](engine::SceneObject& made) {
    made.Get<UI_Building_CommonTitle>()->SetData("UI3_1Atlas", "icon_base_actionlist_Task", OpenAward);
  });
  m_kUI_Supply.Offer(OffersSupply(), "UI_Building_CommonTitle", [](engine::SceneObject& made) {
    made.Get<UI_Building_CommonTitle>()->SetData("UI3_2Atlas", "UI_supply_basis_icon", OpenSupply);
  });
}

void LC_Building_EventHub::_refreshButtons() {
  if (!m_kUI_BuildingTitle) return;
  m_kUI_BuildingTitle->SetDailySignButtonEnable(OffersAward());
  m_kUI_BuildingTitle->SetSupplyButtonEnable(OffersSupply());
}
