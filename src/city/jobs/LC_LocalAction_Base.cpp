/*
 * Runs a job in the city from its protocol entry to its end. SetActionData must come first, as all
 * times derive from it; StartAction then shows the bar and sets the building to working, and
 * EndAction takes both back. UpdateAction just reports with false that the time is up and leaves
 * the ending to its caller. The time left is worked out from the server's clock at each call, so
 * it can't drift. City and building are looked up anew for each use, as either may be missing.
 */
#include "city/jobs/LC_LocalAction_Base.h"

#include "app/scenes/LC_SceneManager.h"
#include "app/time/UT_TimeManager.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/jobs/UI_BuildingEmptyProgress.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "config/LC_DBManager.h"
#include "engine/core/Class.h"
#include "net/NW_Request.h"
#include "protocol/City.h"
#include "protocol/March.h"
#include "protocol/Times.h"
#include "stores/player/AS_Attribute.h"
#include "stores/player/AS_VIP.h"
#include "util/UT_Helper.h"

using engine::Ref;

LC_LocalAction_Base::~LC_LocalAction_Base() {
  // The derived parts are already destroyed at this point, so the call names this class's version.
  // A kind that keeps bars of its own has to give them back itself.
  LC_LocalAction_Base::_hideUI_Progress();
}

void LC_LocalAction_Base::SetActionData(const Protocol::ST_LocalActionEntry_PB& kEntry) {
  m_uiActionID = kEntry.actionid;
  m_eActionType = static_cast<Protocol::ActionType>(kEntry.actiontype);
  m_iBuildingID = static_cast<int32_t>(kEntry.buildingID);
  m_bIsHelped = kEntry.isHelped;
  m_ullActionStartServerTime = kEntry.starttime;
  m_ulActionTotalTime = kEntry.totaltime;
  m_iActionRemainTime = static_cast<int32_t>(kEntry.remaintime);
  // Must stay last, as it is calculated from the times set above.
  m_iActionLeftTime = static_cast<int32_t>(GetActionLeftTime());
}

void LC_LocalAction_Base::StartAction() {
  // ShowAction may do nothing while the city can't be seen; the building is set to working all the
  // same.
  ShowAction();
  if (const auto building = GetRelativeBuilding()) building->SetIsInWorking(true);
}

void LC_LocalAction_Base::EndAction() {
  HideAction();
  if (const auto building = GetRelativeBuilding()) building->SetIsInWorking(false);
}

bool LC_LocalAction_Base::UpdateAction() {
  m_iActionLeftTime = static_cast<int32_t>(GetActionLeftTime());
  // Less than one second counts as over. Otherwise showing is tried each time, so a job that began
  // out of view gets its bar once the city is shown.
  if (m_iActionLeftTime < 1) return false;
  ShowAction();
  return true;
}

void LC_LocalAction_Base::RequestEndAction() {
  // Notes the moment for scripts, which read it as LastRequestEndTime. The job itself goes on
  // unchanged after the request.
  m_fLastRequestEndTime = UT_TimeManager::Instance()->GetProcessTime();
  NW_Request::Send("actionend", {NW_Param::UInt("actionid", m_uiActionID)});
}

// ---------------------------------------------------------------- its time

uint64_t LC_LocalAction_Base::GetActionSpeedUpTime() const {
  // The part of the total that has been skipped: with 600 in total and 450 remaining it is 150.
  return Protocol::SecondsUntil(m_ulActionTotalTime, static_cast<uint64_t>(m_iActionRemainTime));
}

uint64_t LC_LocalAction_Base::GetActionLeftTime() const {
  // Taking off the skipped part leaves the time that really has to pass. With 600 in total and 150
  // skipped, a job started at 1000 ends at 1450, so 50 are left at 1400.
  const uint64_t duration = m_ulActionTotalTime - GetActionSpeedUpTime();
  return Protocol::SecondsUntil(Protocol::Later(m_ullActionStartServerTime, duration),
                                UT_TimeManager::Instance()->GetServerTime());
}

bool LC_LocalAction_Base::CanUseFreeAcceleration() const {
  using enum Protocol::ActionType;
  // Just construction, upgrades and research can be finished for free.
  if (m_eActionType != AT_BUILD_EMPTY && m_eActionType != AT_BUILD_LEVELUP &&
      m_eActionType != AT_RESEARCH_START)
    return false;
  const Ref<AS_VIP> vip = Store<AS_VIP>();
  const auto* row =
      vip ? LC_DBManager::Instance()->m_kCSVVIP->GetEntryPtr(static_cast<int32_t>(vip->m_uiVIP)) : nullptr;
  if (!row) return false;
  // Signed, as bonuses are added to it. With 300 from the VIP row and a bonus of 60, the last 360
  // seconds are free.
  int64_t allowance = row->FreeTime;
  for (const auto bonus : {Protocol::AtttibuteType::Talent16, Protocol::AtttibuteType::FreeTime})
    allowance += Store<AS_Attribute>()->GetAttr(static_cast<int32_t>(bonus));
  // A negative sum is raised to 0 first. Cast as it is, it would become a huge number and allow
  // everything.
  return GetActionLeftTime() <= static_cast<uint64_t>(std::max<int64_t>(allowance, 0));
}

// ---------------------------------------------------------------- in the city

Ref<LC_Scene_MainCity> LC_LocalAction_Base::_city() {
  const Ref<LC_SceneManager> scenes = LC_SceneManager::Instance();
  return scenes ? scenes->GetMainCity() : nullptr;
}

bool LC_LocalAction_Base::_isCityShown() {
  const Ref<LC_Scene_MainCity> city = _city();
  return city && city->IsInView();
}

void LC_LocalAction_Base::_reportShowError() {
  UT_Helper::Log(UT_Helper::LogLevel::LL_ERROR, "Action Show Error");
}

Ref<LC_Building_Base> LC_LocalAction_Base::GetRelativeBuilding() const {
  const Ref<LC_Scene_MainCity> city = _city();
  // Null if there is no city, or if the building store has no entry for the ID, in which case the
  // scene isn't asked.
  return city && Store<AS_Building>()->FindDataEntry(m_iBuildingID) ? city->FindBuilding(m_iBuildingID)
                                                                    : nullptr;
}

void LC_LocalAction_Base::ShowAction() {
  // Both tests are virtual, so a kind can change when it shows without replacing this method. The
  // first makes the repeated calls from UpdateAction do nothing once the bar is there.
  if (!IsShowAction() && CanShowAction()) _showUI_Progress();
}

void LC_LocalAction_Base::HideAction() {
  if (IsShowAction()) _hideUI_Progress();
}

void LC_LocalAction_Base::_showUI_Progress() {
  if (!_city()) return _reportShowError();
  // The building may still be null here; BarJob::UpdateAction attaches the bar later.
  if (!m_kUI_Progress) m_kUI_Progress = UI_BuildingEmptyProgress::Show(*this, GetRelativeBuilding());
}

void LC_LocalAction_Base::_hideUI_Progress() {
  // The member is emptied before the bar goes back, so a second call, as from the destructor after
  // EndAction, does nothing.
  if (const auto bar = std::exchange(m_kUI_Progress, {})) bar->GiveBack();
}

void Describe(engine::Class<LC_LocalAction_Base>& type) {
  using T = LC_LocalAction_Base;
  // Scripts get the time left from GetActionLeftTime, fresh at each call. The field
  // m_iActionLeftTime isn't listed, as it is just as recent as the last update.
  type.Field<&T::m_uiActionID>()
      .Field<&T::m_eActionType>()
      .Field<&T::m_iBuildingID>()
      .Field<&T::m_bIsHelped>()
      .Property<&T::LastRequestEndTime>()
      .Method<&T::GetActionTotalTime>()
      .Method<&T::GetActionRemainTime>()
      .Method<&T::GetActionSpeedUpTime>()
      .Method<&T::GetActionLeftTime>()
      .Method<&T::CanUseFreeAcceleration>()
      .Method<&T::GetRelativeBuilding>()
      .Method<&T::RequestEndAction>()
      .Method<&T::GetActionDescribtion>();
}
