/*
 * Plays one tutorial from its first section until the server has recorded the finish. Start
 * listens to the store and gets the overlay, and until that is there UpdateLogic only watches the
 * clock. Then each update drives the current section, and m_eState tells the manager what is due:
 * at TS_CAN_FINISH it calls RequestFinish, which moves on to TS_HANG_UP. The server's answer alone
 * doesn't end the run. That happens when the store lists the tutorial as finished and its
 * notification leads to End, which hands control back through the end callback.
 */
#include "tutorial/beginner/LC_BeginnerTutorialBase.h"

#include "app/time/UT_TimeManager.h"
#include "config/cells/Tutorial.h"
#include "engine/core/Class.h"
#include "net/NW_Task.h"
#include "stores/progress/AS_BeginnerTutorial.h"
#include "tutorial/TutorialScreens.h"
#include "tutorial/beginner/LC_BeginnerTutorialSectionBase.h"
#include "tutorial/recommended/LC_BeginnerMissionManager.h"

using Manager = LC_BeginnerTutorialManager;
using Section = LC_BeginnerTutorialSectionBase;
using enum LC_BeginnerTutorialBase::TutorialState;
using enum Section::SectionState;

static constexpr float overlayPatience = 10;  // in seconds

// The ID is read before kEntry is moved from, because m_iID is declared ahead of m_kTutorialEntry
// and members are initialized in that order.
LC_BeginnerTutorialBase::LC_BeginnerTutorialBase(Entry kEntry, engine::Callback<void()> kEndCallback)
    : m_iID(kEntry->m_kDataEntry.ID),
      m_kTutorialEntry(std::move(kEntry)),
      m_kEndCallback(std::move(kEndCallback)) {
  for (const auto* row : cells::Sections(&m_kTutorialEntry->m_kDataEntry))
    if (engine::Owned<Section> section = Section::Create(*row)) {
      // Create gives null for a type it has no class for, and such a row is left out. The index
      // therefore counts sections, not rows: of three rows with an unknown one in the middle, the
      // third gets index 1. CheckFinishIndex is compared with this count.
      section->m_iIndex = static_cast<int32_t>(m_kSectionList.size());
      m_kSectionList.push_back(std::move(section));
    }
  if (m_kSectionList.empty()) throw std::invalid_argument("it has no section");
}

LC_BeginnerTutorialBase::~LC_BeginnerTutorialBase() = default;

int32_t LC_BeginnerTutorialBase::pro_CurSectionID() const {
  return m_iCurSectionIndex < m_kSectionList.size() ? m_kSectionList[m_iCurSectionIndex]->m_kRow.ID : -1;
}

bool LC_BeginnerTutorialBase::pro_RadarWarning() const {
  return std::ranges::any_of(m_kSectionList, [](const auto& section) {
    return section->Type() == Section::SectionType::ST_RADAR_WARNING;
  });
}

void LC_BeginnerTutorialBase::Start() {
  Store<AS_BeginnerTutorial>()->AddNotify(engine::Bind<&LC_BeginnerTutorialBase::_syncAssetCallback>(this));
  m_eState = TS_RUNNING;
  m_fStartTime = UT_TimeManager::Instance()->GetProcessTime();
  if (const auto overlay = UI_Manager::Instance()->GetUISystem(TutorialScreens::overlay))
    _createTutorialUICallback(overlay);
  else
    UI_Manager::Instance()->LoadUISystem(
        TutorialScreens::overlay, engine::Bind<&LC_BeginnerTutorialBase::_createTutorialUICallback>(this));
  Manager::Instance()->SetIsInBeginnerTutorial(m_iID <= Manager::TUTORIAL_END_ID);
}

// Without an overlay m_bCreatedUI stays false, and UpdateLogic turns the run into TS_ERROR once
// the patience is used up.
void LC_BeginnerTutorialBase::_createTutorialUICallback(engine::SceneObject* kOverlay) {
  if (!kOverlay) return;
  m_bCreatedUI = true;
  Manager::Instance()->LockCamera();
  if (const auto mask = ScreenScript::MakeTable("lua_UT_Helper.CreateTutorialForceData",
                                                m_kTutorialEntry->m_kDataEntry.ForceType))
    ScreenScript::Call(*kOverlay, "RefreshForceType", mask);
}

// The finish is checked before the section is driven, so a tutorial whose conditions hold skips
// what is left of its sections; End closes those.
void LC_BeginnerTutorialBase::UpdateLogic(double fProcessTime) {
  if (!m_bCreatedUI) {
    if (fProcessTime - m_fStartTime > overlayPatience) m_eState = TS_ERROR;
  } else if (_mayFinishAtThisSection() && m_kTutorialEntry->CanFinished()) {
    m_eState = TS_CAN_FINISH;
    DoSpecialThing_After();
  } else if (m_iCurSectionIndex < m_kSectionList.size()) {
    _updateSection(*m_kSectionList[m_iCurSectionIndex], fProcessTime);
  }
}

bool LC_BeginnerTutorialBase::_mayFinishAtThisSection() const {
  const int32_t from = m_kTutorialEntry->m_kDataEntry.CheckFinishIndex;
  // With a CheckFinishIndex of 2 the conditions count from the third section on. A negative one
  // puts the check off until all sections are over.
  return m_iCurSectionIndex >= m_kSectionList.size() || (from >= 0 && pro_CurSectionIndex() >= from);
}

void LC_BeginnerTutorialBase::_updateSection(Section& kSection, double fProcessTime) {
  if (kSection.State() == SS_IDLE) {
    DoSpecialThing_Before(kSection.m_kRow.ID);
    kSection.Start();
  }
  // One that was ended in the last frame has nothing more to do.
  const bool goesOn = kSection.State() != SS_END && kSection.UpdateLogic(fProcessTime);
  // Going on would set TS_RUNNING below and so undo the TS_HANG_UP or TS_DEATH that was reached
  // inside the section's call.
  if (m_eState != TS_RUNNING && m_eState != TS_PAUSE) return;  // the section has led to the tutorial's end

  m_eState = TS_RUNNING;
  if (kSection.State() == SS_END) {
    ++m_iCurSectionIndex;
  } else if (kSection.State() == SS_INTERRUPT) {
    kSection.End();
    m_eState = TS_CAN_FINISH;
    DoSpecialThing_After();
  } else if (!goesOn) {
    // The index stays for now. The next update finds the section in SS_END and moves on, and the
    // one after that starts its successor.
    kSection.End();
  } else if (kSection.State() == SS_PAUSE) {
    m_eState = TS_PAUSE;
  }
}

void LC_BeginnerTutorialBase::DoSpecialThing_Before(int32_t iSectionID) const {
  if (iSectionID != Manager::ALERT_BLUE_ID && iSectionID != Manager::ALERT_RED_ID) return;
  LC_BeginnerMissionManager::Instance()->ShowMissionTip(
      LC_BeginnerMissionManager::MissionTipType::SimpleTip,
      iSectionID == Manager::ALERT_BLUE_ID ? "blue" : "red");
}

// The first steps are over: the missions take over.
void LC_BeginnerTutorialBase::DoSpecialThing_After() const {
  if (m_iID != Manager::TUTORIAL_END_ID) return;
  Manager::Instance()->SetIsInBeginnerTutorial(false);
  LC_BeginnerMissionManager::Instance()->StartFirstChapter();
  LC_BeginnerMissionManager::Instance()->ShowChapterTip(0, true);
}

void LC_BeginnerTutorialBase::RequestFinish() {
  // The state comes before the request, so that a failure reported by _requestCallback isn't
  // overwritten.
  m_eState = TS_HANG_UP;
  m_fStartHangUpTime = UT_TimeManager::Instance()->GetProcessTime();
  Manager::Instance()->RequestFinishTutorial(m_iID,
                                             engine::Bind<&LC_BeginnerTutorialBase::_requestCallback>(this));
}

bool LC_BeginnerTutorialBase::_requestCallback(NW_Task* kTask) {
  // Success changes nothing here, as the run waits for the store. A failure makes the manager end
  // the run in its next update.
  if (kTask->m_kResponseData->GetUint32("status") != 1) m_eState = TS_ERROR;
  return true;
}

void LC_BeginnerTutorialBase::_syncAssetCallback() {
  // The store notifies of other changes too, so only this tutorial's own finish counts.
  if (Store<AS_BeginnerTutorial>()->IsFinished(m_iID)) End();
}

void LC_BeginnerTutorialBase::End() {
  m_eState = TS_DEATH;
  for (const auto& section : m_kSectionList)
    if (section->State() != SS_END) engine::Guarded(*section, [&] { section->End(); });
  // This must stay last: the callback makes the manager give up its hold on this object.
  m_kEndCallback();
}

void Describe(engine::Class<LC_BeginnerTutorialBase>& type) {
  using T = LC_BeginnerTutorialBase;
  type.Base<engine::Object>()
      .Property<&T::pro_State>()
      .Property<&T::pro_CurSectionIndex>()
      .Property<&T::pro_CurSectionID>()
      .Property<&T::pro_RadarWarning>();
}
