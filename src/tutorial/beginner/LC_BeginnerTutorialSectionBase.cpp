/*
 * Turns a row of the tutorial table into the section that plays it, and holds what the kinds of
 * sections share. Create picks the class by the row's type. Start notes the time for the later
 * checks of how long the section has run, and End sets SS_END, by which the tutorial knows to move
 * on, and reports the step. The find methods resolve the row's screen, node or building anew at
 * each call and give null while it isn't there, so a section can simply ask again.
 */
#include "tutorial/beginner/LC_BeginnerTutorialSectionBase.h"

#include "app/scenes/LC_SceneManager.h"
#include "app/time/UT_TimeManager.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Toggle.h"
#include "launcher/telemetry/UT_ReportManagerImpl.h"
#include "render/audio/AD_AudioManager.h"
#include "tutorial/beginner/ClickSections.h"
#include "tutorial/beginner/LC_BeginnerTutorialManager.h"
#include "tutorial/beginner/Sections.h"
#include "tutorial/story/TalkSections.h"
#include "ui/core/UI_Manager.h"
#include "util/UT_Helper.h"

using engine::Make;
using engine::Ref;
using engine::SceneObject;
using Section = LC_BeginnerTutorialSectionBase;
using enum Section::SectionType;

// The caller owns the result and leaves the row out when it is null. Types that share a class
// still differ in their row's SectionType.
engine::Owned<Section> LC_BeginnerTutorialSectionBase::Create(const Row& kRow) {
  switch (static_cast<SectionType>(kRow.SectionType)) {
    case ST_TALK:
      return Make<LC_BeginnerTutorialSection_Talk>(kRow);
    case ST_OPEN_UI_NODE:
      return Make<LC_BeginnerTutorialSection_OpenUI>(kRow);
    case ST_FOUCS_ON_MAINCITY_BUILDING:
    case ST_FOUCS_ON_MAINCITY_UNLOCK_LAND:
    case ST_WALL:
      return Make<LC_BeginnerTutorialSection_FoucsOn>(kRow);
    case ST_CLICK_UI:
    case ST_CLICK_BUILD_TITLE_UI:
    case ST_CLICK_UNLOCK_LAND_UI:
    case ST_CLICK_ACTIVE_UI:
    case ST_CLICK_RECEIVE_UI:
      return Make<LC_BeginnerTutorialSection_Click>(kRow);
    case ST_CLICK_MODEL:
      return Make<LC_BeginnerTutorialSection_ClickModel>(kRow);
    case ST_CLICK_PUSHMAP_UI:
      return Make<LC_BeginnerTutorialSection_ClickPushMap>(kRow);
    case ST_TRANSFORM:
      return Make<LC_BeginnerTutorialSection_Transform>(kRow);
    case ST_PLAY_GFX:
      return Make<LC_BeginnerTutorialSection_PlayGfx>(kRow);
    case ST_PLAY_AUDIO:
      return Make<LC_BeginnerTutorialSection_PlayAudio>(kRow);
    case ST_SHOW_SYSTEM_UI:
      return Make<LC_BeginnerTutorialSection_ShowUI>(kRow);
    case ST_FIGHTING:
      return Make<LC_BeginnerTutorialSection_Fighting>(kRow);
    case ST_RADAR_WARNING:
      return Make<LC_BeginnerTutorialSection_RadarWarning>(kRow);
    // ST_OPEN_NEW_UI and ST_CLICK_UI_EFFECT have names in the enum but no class here, so their
    // rows end up in this branch as well.
    default:
      engine::Log::Error(engine::Concat("Can't find tutorial section type,type=", kRow.SectionType));
      return nullptr;
  }
}

// An empty column isn't parsed and leaves that offset at its default.
Section::Offsets::Offsets(const Row& kRow) {
  if (!kRow.LocationOffset.empty()) position = UT_Helper::ParseVector3Parameter(kRow.LocationOffset);
  if (!kRow.RotateOffset.empty()) rotation = UT_Helper::ParseVector3Parameter(kRow.RotateOffset);
  if (!kRow.ScaleOffset.empty()) scale = UT_Helper::ParseVector3Parameter(kRow.ScaleOffset);
}

void LC_BeginnerTutorialSectionBase::Start() {
  Resume();
  m_fStartTime = UT_TimeManager::Instance()->GetProcessTime();
  if (m_kRow.AudioID > 0) AD_AudioManager::Instance()->PlaySFX(m_kRow.AudioID);
}

// Overrides have to come back to this, or the tutorial would never see SS_END and would stay at
// the section.
void LC_BeginnerTutorialSectionBase::End() {
  m_eSectionState = SectionState::SS_END;
  _report("");
}

void LC_BeginnerTutorialSectionBase::_report(const std::string& kDetail) const {
  // A type without a name is reported by its number, so the record still tells which one it was.
  const std::string* name = engine::enumOf<SectionType>->NameOf(m_kRow.SectionType);
  if (const auto telemetry = UT_ReportManagerImpl::Instance())
    telemetry->ReportCommonData(
        FunnelDataType::FDT_GUIDE_SECTION,
        engine::ToText(LC_BeginnerTutorialManager::Instance()->pro_CurrentTutorialID()), 0,
        engine::ToText(m_iIndex), (name ? *name : engine::ToText(m_kRow.SectionType)) + kDetail);
}

bool LC_BeginnerTutorialSectionBase::_hasLivedItsTime(double fProcessTime) const {
  // A live time below 1 means no limit, not an immediate end. With 3 this turns true once the
  // section has run for three seconds.
  return m_kRow.TutorialLiveTime >= 1 &&
         _hasRunFor(static_cast<float>(m_kRow.TutorialLiveTime), fProcessTime);
}

Ref<SceneObject> LC_BeginnerTutorialSectionBase::_findScreen() const {
  return UI_Manager::Instance()->GetUISystem(std::string(m_kRow.UIType));
}

Ref<SceneObject> LC_BeginnerTutorialSectionBase::_findNode(const SceneObject* kRoot) const {
  // A missing root is accepted, so the result of _findScreen can be passed on without a check.
  const Ref<engine::Transform> node = kRoot ? kRoot->GetTransform().Child(m_kRow.TargetNode) : nullptr;
  return node ? node->Owner() : nullptr;
}

Ref<LC_Building_Base> LC_BeginnerTutorialSectionBase::_findBuilding() const {
  const Ref<LC_Scene_MainCity> city = LC_SceneManager::Instance()->GetMainCity();
  const int32_t id = Store<AS_Building>()->GetMaxLevelBuildingSlotID(m_kRow.TargetBuildingTypeID);
  // Only a slot ID above 0 is looked up. _needBuilding lets 0 pass too, so it can say true while
  // this still gives null.
  return city && id > 0 ? city->FindBuilding(id) : nullptr;
}

bool LC_BeginnerTutorialSectionBase::_needBuilding() {
  if (Store<AS_Building>()->GetMaxLevelBuildingSlotID(m_kRow.TargetBuildingTypeID) >= 0) return true;
  // A section may ask in each update. The exchange lets the first failure through to the log and
  // keeps the later ones quiet.
  if (!std::exchange(m_bToldOfMissingBuilding, true))
    engine::Log::Error(
        engine::Concat("Need Create Building First.BuildingTypeID=", m_kRow.TargetBuildingTypeID));
  return false;
}

bool LC_BeginnerTutorialSectionBase::_press(const SceneObject& kObject) {
  const auto button = kObject.Get<engine::Button>();
  const auto toggle = kObject.Get<engine::Toggle>();
  // This is settled before the click, because the button's handler may close the screen and take
  // the object with it.
  const bool responds = button || toggle;
  if (button) button->Click();
  // A toggle is switched on rather than flipped, so a tap on one that is on already leaves it on.
  if (toggle) toggle->SetIsOn(true);
  return responds;
}

void Describe(engine::Class<LC_BeginnerTutorialSectionBase>& type) {
  type.Base<engine::Object>()
      .Enum<ST_NONE, ST_TALK, ST_OPEN_UI_NODE, ST_FOUCS_ON_MAINCITY_BUILDING, ST_CLICK_UI, ST_CLICK_MODEL,
            ST_TRANSFORM, ST_PLAY_GFX, ST_PLAY_AUDIO, ST_CLICK_BUILD_TITLE_UI, ST_SHOW_SYSTEM_UI,
            ST_FOUCS_ON_MAINCITY_UNLOCK_LAND, ST_FIGHTING, ST_CLICK_UNLOCK_LAND_UI, ST_RADAR_WARNING, ST_WALL,
            ST_OPEN_NEW_UI, ST_CLICK_UI_EFFECT, ST_CLICK_ACTIVE_UI, ST_CLICK_PUSHMAP_UI,
            ST_CLICK_RECEIVE_UI>();
}
