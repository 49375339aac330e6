// What waits to be done in a building.
#include "city/buildings/LC_Building_Base.h"
#include "city/jobs/LC_LocalAction_Base.h"
#include "city/titles/UI_BuildingTitle.h"
#include "config/BuildingTypes.h"
#include "protocol/City.h"
#include "protocol/March.h"
#include "stores/city/AS_LocalAction.h"
#include "stores/economy/AS_Market.h"
#include "stores/social/AS_League.h"
#include "stores/social/AS_LeagueExtra.h"
#include "tutorial/beginner/LC_BeginnerTutorialManager.h"
#include "util/LC_Helper.h"

using engine::Ref;
using enum Protocol::ActionType;

namespace {

// The jobs that can be helped with and finished for free.
constexpr Protocol::ActionType helpedTypes[] = {AT_BUILD_EMPTY, AT_BUILD_LEVELUP, AT_RESEARCH_START,
                                                AT_PRODUCTION_CURE};

bool IsInLeague() {
  return Store<AS_League>() && Store<AS_League>()->InLeague();
}

}  // namespace

void LC_Building_Base::GetValidActionTypeList(ActionTypes& list) {
  const bool isBuilt = m_iBuildingLevel >= 1;
  if (isBuilt) list.push_back(AT_BUILD_EMPTY);
  if (Store<AS_LocalAction>()->HaveActionInBuilding(m_iBuildingID, true)) {
    if (!m_bCanUseFreeAcceleration) list.push_back(AT_MISC_SPEEDUP_CASH);
  } else if (isBuilt && m_kBuildingConfig && m_iBuildingLevel < m_kBuildingConfig->MaxLevel) {
    list.push_back(AT_BUILD_LEVELUP);
  }
}

bool LC_Building_Base::IsInAccelerationTutorial() const {
  return LC_BeginnerTutorialManager::Instance()->pro_CurrentTutorialID() == 13001;
}

// ---------------------------------------------------------------- following the stores

void LC_Building_Base::_onBuildingAssetChange() {
  _refreshUnitsButton();
  if (const AS_Building::Entry record = Store<AS_Building>()->FindDataEntry(m_iBuildingID))
    SetData(record, true);
}

void LC_Building_Base::_onActionAssetChange() {
  if (const auto jobs = Store<AS_LocalAction>())
    m_kCurbuildingActionList = jobs->FindBuildingActionList(m_iBuildingID);
  if (m_bReceiveUnitNow.HasFailed()) {
    m_bReceiveUnitNow.End();
    _refreshUnitsButton();
  }
  _refreshAction();
}

void LC_Building_Base::_refreshAction() {
  m_bCanUseFreeAcceleration = m_bCollectResource = false;
  for (const Ref<LC_LocalAction_Base>& job : _jobs()) {
    m_bCanUseFreeAcceleration = m_bCanUseFreeAcceleration || job->CanUseFreeAcceleration();
    if (job->m_eActionType == AT_PRODUCTION_RESOURCE) m_bCollectResource = job->CanShowAction();
  }
  if (m_kUI_BuildingTitle)
    m_bCanUseFreeAcceleration ? m_kUI_BuildingTitle->ShowFreeBtn() : m_kUI_BuildingTitle->HideFreeBtn();
  _refreshHelpButton();
  m_bMarketCanRecieve = m_iBuildingTypeID == BuildingTypes::Market && m_iBuildingID > 0 &&
                        Store<AS_Market>() && Store<AS_Market>()->NeedReceived();
  _refreshRepairButton();
  // The end of a job has told the building to rest, but it may have more to do.
  if (std::exchange(m_iJobCount, _jobs().size()) > _jobs().size()) _checkWorkingState();
}

void LC_Building_Base::_refreshHelpButton() {
  if (_jobs().empty() && !m_bCanHelp) return;  // as with most buildings; the search below is slow
  if (!m_kUI_BuildingTitle) return;
  if (IsInAccelerationTutorial()) return m_kUI_BuildingTitle->HideHelperBtn();

  Jobs ofType;
  const auto canBeHelped = [&](Protocol::ActionType type) {
    return LC_Helper::CheckActionCanHelp(m_iBuildingID, type, ofType);
  };
  m_bCanHelp = !m_bCanUseFreeAcceleration && std::ranges::any_of(helpedTypes, canBeHelped) &&
               Store<AS_Building>()->GetBuildingEntryByBuidType(Protocol::BuildingType::BT_LEAGUECENTER);
  m_bCanHelp ? m_kUI_BuildingTitle->ShowHelperBtn() : m_kUI_BuildingTitle->HideHelperBtn();
}

void LC_Building_Base::_refreshRepairButton() {
  if (!m_kUI_BuildingTitle) return;
  m_bShowFixCityDurable = m_iBuildingTypeID == BuildingTypes::LeagueCenter && IsInLeague() &&
                          Store<AS_League>()->GetLeagueCityCount() > 0 && Store<AS_League>()->CanFixCity() &&
                          Store<AS_LeagueExtra>()->CanRepaireCity();
  m_kUI_BuildingTitle->SetFixCiryityDurableBtnEnable(m_bShowFixCityDurable);
}

void LC_Building_Base::_refreshUnitsButton() {
  if (!m_kUI_BuildingTitle) return;
  m_bReceiveUnit = _findBuildingWithUnits() != 0;
  m_kUI_BuildingTitle->SetReceiveBtnEnable(m_bReceiveUnit && !m_bReceiveUnitNow);
}

void LC_Building_Base::_resetActions() {
  m_kCurbuildingActionList = nullptr;
  m_bCanUseFreeAcceleration = m_bCanHelp = m_bCollectResource = m_bMarketCanRecieve = false;
  m_bShowFixCityDurable = m_bReceiveUnit = m_bReceiveEquipment = false;
  m_bReceiveUnitNow.End();
  m_bReceiveEquipmentNow.End();
}

// ---------------------------------------------------------------- what its buttons act on

const LC_Building_Base::Jobs& LC_Building_Base::_jobs() const {
  static const Jobs none;
  return m_kCurbuildingActionList ? *m_kCurbuildingActionList : none;
}

uint32_t LC_Building_Base::_findJobToHasten() const {
  AS_LocalAction& jobs = *Store<AS_LocalAction>();
  if (IsBuildNew()) {
    const Ref<LC_LocalAction_Base> construction = jobs.GetActionByType(AT_BUILD_EMPTY);
    return construction ? construction->m_uiActionID : 0;
  }
  for (const Ref<LC_LocalAction_Base>& job : *jobs.FindBuildingActionList(m_iBuildingID))
    if (std::ranges::count(helpedTypes, job->m_eActionType) > 0) return job->m_uiActionID;
  return 0;
}

int32_t LC_Building_Base::_findBuildingWithUnits() const {
  const AS_Building& buildings = *Store<AS_Building>();
  const std::vector<int32_t>* ids = buildings.GetBuildingSlotIDList(m_iBuildingTypeID);
  if (!ids) return 0;
  for (const int32_t id : *ids) {
    const AS_Building::Entry* record = buildings.GetAllBuildingMap().Find(id);
    if (record && (*record)->m_kUnitAssetPB && !(*record)->m_kUnitAssetPB->units.empty()) return id;
  }
  return 0;
}
