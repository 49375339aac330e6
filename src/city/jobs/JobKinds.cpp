// The kinds of jobs that count down on bars.
#include "city/buildings/kinds/LC_Building_Barracks.h"
#include "city/buildings/kinds/LC_Building_DefenseCenter.h"
#include "city/jobs/LC_LocalAction_BuildEmpty.h"
#include "city/jobs/LC_LocalAction_Cure.h"
#include "city/jobs/LC_LocalAction_LevelUpUnit.h"
#include "city/jobs/LC_LocalAction_ProduceEquip.h"
#include "city/jobs/LC_LocalAction_ProductionPitfall.h"
#include "city/jobs/LC_LocalAction_ProductionUnit.h"
#include "city/jobs/LC_LocalAction_Research.h"
#include "city/jobs/LC_LocalAction_UpgradeBuilding.h"
#include "city/jobs/UI_BuildingEmptyProgress.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "config/BuildingTypes.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "protocol/City.h"
#include "protocol/Marches.h"
#include "render/audio/AD_AudioManager.h"
#include "ui/core/UI_Manager.h"
#include "ui/helpers/UI_Helper.h"

using engine::Ref;
using Protocol::Detail;
using Entry = Protocol::ST_LocalActionEntry_PB;

namespace {

constexpr int32_t researchedSound = 246;

// A type without a config row gives an empty text, not the bare prefix.
std::string WithBuildingName(const char* text, int32_t buildingTypeID) {
  const auto* row = LC_DBManager::Instance()->m_kCSVBuildingConfig->GetEntryPtr(buildingTypeID);
  return row ? engine::Concat(text, row->Name) : std::string();
}

}  // namespace

// The base recounts the time and tries to show the bar, so the bar is looked at after it. False
// means that the time is up. A job without a bar, as when the city is out of view, still counts as
// running.
bool BarJob::UpdateAction() {
  if (!LC_LocalAction_Base::UpdateAction()) return false;
  if (!m_kUI_Progress) return true;
  m_kUI_Progress->SetData(*this);
  // The job may have come before its building.
  if (!m_kUI_Progress->IsFollowing()) m_kUI_Progress->Follow(GetRelativeBuilding());
  return true;
}

bool BarJob::_isWorldMapScreenActive() {
  return UI_Helper::GetActive(UI_Manager::Instance()->GetUISystem("UI_SYSTEM_WORLDMAP"));
}

// ---------------------------------------------------------------- construction

void LC_LocalAction_BuildEmpty::SetActionData(const Entry& kEntry) {
  BarJob::SetActionData(kEntry);
  // What a detail means depends on the kind of job: the first is a building type here, but a unit
  // for UnitJob.
  m_iBuildingTypeID = Detail(kEntry.details, 0);
}

void LC_LocalAction_BuildEmpty::StartAction() {
  BarJob::StartAction();
  // A missing city is just logged. The job goes on, and _startEffect returns early without a city.
  if (!_city()) engine::Log::Error("StartAction error ! Can't find main city");
  _startEffect();
}

bool LC_LocalAction_BuildEmpty::UpdateAction() {
  // Tried again on every update, as the city may have been out of view at the start, or the
  // building not there yet.
  _startEffect();
  return BarJob::UpdateAction();
}

// As soon as the building is seen in the city.
void LC_LocalAction_BuildEmpty::_startEffect() {
  // The flag keeps the repeated calls from showing the effect twice.
  if (m_bHasEffect || !_isCityShown() || !GetRelativeBuilding()) return;
  m_bHasEffect = true;
  _city()->ShowBuildEmpty(m_iBuildingID);
}

void LC_LocalAction_BuildEmpty::EndAction() {
  BarJob::EndAction();
  // Asked for even if the effect was not shown. The city may be gone by now, hence the test.
  if (const Ref<LC_Scene_MainCity> city = _city()) city->HideBuildEmpty(m_iBuildingID);
}

std::string LC_LocalAction_BuildEmpty::GetActionDescribtion() const {
  return WithBuildingName("Building", m_iBuildingTypeID);
}

// ---------------------------------------------------------------- upgrades

void LC_LocalAction_UpgradeBuilding::SetActionData(const Entry& kEntry) {
  BarJob::SetActionData(kEntry);
  m_iBuildingTypeID = Detail(kEntry.details, 0);
  m_iBuildingLevel = Detail(kEntry.details, 1);
}

void LC_LocalAction_UpgradeBuilding::ShowAction() {
  // UpdateAction calls ShowAction each time, so without this test the city would be told to show
  // the upgrade again and again.
  if (IsShowAction()) return;
  BarJob::ShowAction();
  // The base may have declined to show a bar. Testing again ties the city's upgrade display to the
  // bar, and a bar also means that there is a city.
  if (IsShowAction()) _city()->ShowUpgradeBuild(m_iBuildingID);
}

void LC_LocalAction_UpgradeBuilding::HideAction() {
  // Must be tested before the base call, which gives the bar back and so makes IsShowAction false.
  if (!IsShowAction()) return;
  BarJob::HideAction();
  if (const Ref<LC_Scene_MainCity> city = _city()) city->HideUpgradeBuild(m_iBuildingID);
}

std::string LC_LocalAction_UpgradeBuilding::GetActionDescribtion() const {
  return WithBuildingName("Upgrading ", m_iBuildingTypeID);
}

// ---------------------------------------------------------------- units and traps

void UnitJob::SetActionData(const Entry& kEntry) {
  BarJob::SetActionData(kEntry);
  m_iUnitID = Detail(kEntry.details, 0);
  m_iUnitCount = Detail(kEntry.details, 1);
}

std::string UnitJob::GetActionDescribtion() const {
  const auto* row = LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(m_iUnitID);
  return row ? engine::Concat("Produce", row->Name) : std::string();
}

// Plays the building's end animation if the city is in view and the building is of the given kind.
// A missing building is covered as well, since dynamic_cast turns null into null.
template <class Kind>
void UnitJob::_playEndAnimation() {
  LC_Building_Base* building = _isCityShown() ? GetRelativeBuilding() : nullptr;
  if (dynamic_cast<Kind*>(building)) building->PlayActionAnim_End(this);
}

void LC_LocalAction_ProductionUnit::EndAction() {
  // The base goes first, so that the bar is hidden and the building no longer set to working when
  // the animation starts.
  UnitJob::EndAction();
  _playEndAnimation<LC_Building_Barracks>();
}

void LC_LocalAction_LevelUpUnit::EndAction() {
  UnitJob::EndAction();
  _playEndAnimation<LC_Building_Barracks>();
}

void LC_LocalAction_ProductionPitfall::EndAction() {
  UnitJob::EndAction();
  _playEndAnimation<LC_Building_DefenseCenter>();
}

// ---------------------------------------------------------------- healing

void LC_LocalAction_Cure::_showUI_Progress() {
  // Healing shows one bar over each hospital instead of a single one. Old bars are given back
  // before new ones are made, so that none is left behind without an entry in the list. The loop
  // stops at the first bar that can't be had and keeps those before it. The list therefore holds
  // no nulls, which UpdateAction relies on.
  const Ref<LC_Scene_MainCity> city = _city();
  if (!city) return _reportShowError();
  _hideUI_Progress();
  for (const Ref<LC_Building_Base>& hospital : city->GetBuildingBaseByType(BuildingTypes::CureCenter)) {
    const Ref<UI_BuildingEmptyProgress> bar = UI_BuildingEmptyProgress::Show(*this, hospital);
    if (!bar) break;
    m_kUI_ProgressList.push_back(bar);
  }
}

void LC_LocalAction_Cure::_hideUI_Progress() {
  // The exchange empties the list before the bars are given back, so a second call finds nothing
  // to return.
  for (const auto& bar : std::exchange(m_kUI_ProgressList, {}))
    if (bar) bar->GiveBack();
}

bool LC_LocalAction_Cure::UpdateAction() {
  // Comes before the loop, as the base update may show the bars and so fill the list.
  if (!LC_LocalAction_Base::UpdateAction()) return false;
  for (const auto& bar : m_kUI_ProgressList) bar->SetData(*this);
  return true;
}

// ---------------------------------------------------------------- research and equipment

void LC_LocalAction_Research::SetActionData(const Entry& kEntry) {
  BarJob::SetActionData(kEntry);
  m_TekID = Detail(kEntry.details, 0);
  // The level is the last decimal digit of the ID: 1203 would be level 3.
  m_TekLevel = m_TekID % 10;
}

void LC_LocalAction_Research::EndAction() {
  BarJob::EndAction();
  // The job ends silently when the city is out of view or something covers the main UI.
  if (_isCityShown() && UI_Manager::Instance()->IsMainUIInTop())
    AD_AudioManager::Instance()->PlaySFX(researchedSound);
}

void LC_LocalAction_ProduceEquip::SetActionData(const Entry& kEntry) {
  BarJob::SetActionData(kEntry);
  m_iEquipID = Detail(kEntry.details, 0);
}
