/*
 * Runs the tutorial steps that wait for a tap. UpdateLogic looks for the target until it is found,
 * has the overlay's script point at it, and from then on checks at each update whether the step
 * still makes sense. A tap comes back through _responseCallback, which only marks the step
 * complete; the next update ends it. The steps for buildings and chapters bring their own search
 * and response, and LC_TutorialSectionData carries a step's data to the scripts.
 */
#include "tutorial/beginner/ClickSections.h"

#include "app/scenes/LC_SceneManager.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/events/LC_MainCityEventObject.h"
#include "city/events/UI_MainCityEventTitle.h"
#include "city/jobs/LC_LocalAction_Base.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "config/LC_DBHelper.h"
#include "engine/core/Class.h"
#include "protocol/City.h"
#include "stores/city/AS_LocalAction.h"
#include "tutorial/TutorialScreens.h"
#include "util/LC_Helper.h"

using engine::Ref;
using engine::SceneObject;
using enum LC_BeginnerTutorialSectionBase::SectionType;

// May be null, so callers check it before use.
static Ref<LC_Scene_MainCity> City() {
  return LC_SceneManager::Instance()->GetMainCity();
}

// ---------------------------------------------------------------- parts of screens and titles

void LC_BeginnerTutorialSection_Click::Start() {
  LC_BeginnerTutorialSectionBase::Start();
  // Only reported: the step goes on without the overlay.
  if (!UI_Manager::Instance()->IsUIOpened(TutorialScreens::overlay))
    engine::Log::Error("Can't find tutorial ui.");
}

bool LC_BeginnerTutorialSection_Click::UpdateLogic(double fProcessTime) {
  if (!m_bFindTarget) {
    m_bFindTarget = _findTarget();
    // True while the search may go on, false once searchPatience has run out.
    if (!m_bFindTarget) return !_hasRunFor(searchPatience, fProcessTime);
    _showTutorialUI();
  }
  // Also reached in the update that finds the target. After a tap, _updateSection is no longer
  // asked. The result is true even when the step ends here.
  if (m_bComplete || !_updateSection()) End();
  return true;
}

void LC_BeginnerTutorialSection_Click::End() {
  LC_BeginnerTutorialSectionBase::End();
  ScreenScript::Call(TutorialScreens::overlay, "HideMainNode");
}

Ref<SceneObject> LC_BeginnerTutorialSection_Click::_findTargetUI() const {
  if (Type() == ST_CLICK_UI) return _findScreen();
  if (Type() == ST_CLICK_UNLOCK_LAND_UI) {
    // Without a city, a selected plot or its title there is no target yet, and the search goes on.
    const Ref<LC_MainCityEventObject> plot = City() ? City()->GetCurrentSelectUnLockLand() : nullptr;
    return plot && plot->TitleUI() ? plot->TitleUI()->Owner() : nullptr;
  }
  const Ref<LC_Building_Base> building = _findBuilding();
  if (!building) return {};
  return Type() == ST_CLICK_ACTIVE_UI ? building->GetActiveWallUI() : building->GetTitleUI();
}

bool LC_BeginnerTutorialSection_Click::_findTarget() {
  m_kTargetUI = _findTargetUI();
  m_kTargetNodeObject = _findNode(m_kTargetUI);
  // These two kinds are content with a node that exists, even if it is switched off. For
  // ST_CLICK_UI, _followNode then pauses the step until the node shows.
  const bool mayBeHidden = Type() == ST_CLICK_UI || Type() == ST_CLICK_UNLOCK_LAND_UI;
  return m_kTargetNodeObject && (mayBeHidden || TutorialScreens::IsSwitchedOn(m_kTargetNodeObject));
}

void LC_BeginnerTutorialSection_Click::_showTutorialUI() {
  const engine::Callback<void(int32_t, SceneObject*)> onTap(
      this, [this](int32_t /*index*/, SceneObject* tapped) {
        // Turns away a tap that comes after the end, or a second one before the next update.
        if (State() != SectionState::SS_END && !m_bComplete) _responseCallback(tapped);
      });
  // The data is a copy of the step as it is now, so a changed target needs another call. Without a
  // table from the script, the overlay stays as it was.
  if (const auto step = ScreenScript::MakeTable("lua_UT_Helper.CreateTutorialSectionTable",
                                                std::make_shared<LC_TutorialSectionData>(this), onTap))
    ScreenScript::Call(TutorialScreens::overlay, "Refresh", step);
}

// False ends the step without a tap.
bool LC_BeginnerTutorialSection_Click::_updateSection() {
  const Ref<LC_Building_Base> building = _findBuilding();
  switch (Type()) {
    case ST_CLICK_BUILD_TITLE_UI: {
      const auto jobs =
          building ? Store<AS_LocalAction>()->FindBuildingActionList(building->BuildingID()) : nullptr;
      // Goes on while the first job of the building has time left. No building, no jobs or a time
      // of 0 ends the step.
      return jobs && !jobs->empty() && jobs->front()->GetActionLeftTime() != 0;
    }
    case ST_CLICK_UNLOCK_LAND_UI:
      // Ends as soon as there is an action of this type.
      return !Store<AS_LocalAction>()->GetActionByType(Protocol::ActionType::AT_PRODUCTION_MAINCITY_EVENT);
    case ST_CLICK_ACTIVE_UI:
      // Ends once the building is active, or gone.
      return building && !building->IsActive();
    default:
      _followNode();
      return true;
  }
}

void LC_BeginnerTutorialSection_Click::_followNode() {
  // Searched anew at each update, as the screen may have replaced the node.
  const Ref<SceneObject> node = _findNode(m_kTargetUI);
  if (node && node != m_kTargetNodeObject) {
    m_kTargetNodeObject = node;  // the screen has made it anew
    _showTutorialUI();
  } else if (!m_kTargetNodeObject) {
    // Neither a new node nor the old one is there.
    Interrupt();
  } else {
    // A node that isn't found while the old one remains counts as switched off, so the step
    // pauses.
    TutorialScreens::IsSwitchedOn(node) && TutorialScreens::IsSwitchedOn(m_kTargetUI) ? Resume() : Pause();
  }
}

void LC_BeginnerTutorialSection_Click::_responseCallback(SceneObject* kTapped) {
  // Set before the press, so that a tap reported during it is turned away by onTap. A null object
  // completes the step, too.
  m_bComplete = true;
  if (kTapped) _press(*kTapped);
}

// ---------------------------------------------------------------- buildings and chapters

bool LC_BeginnerTutorialSection_ClickModel::UpdateLogic(double fProcessTime) {
  // A row without a building type gives false at once, without a search.
  return m_kRow.TargetBuildingTypeID > 0 && LC_BeginnerTutorialSection_Click::UpdateLogic(fProcessTime);
}

bool LC_BeginnerTutorialSection_ClickModel::_findTarget() {
  if (!_needBuilding() || !LC_SceneManager::Instance()->GetScene(SceneType::ST_MAIN_CITY)) return false;
  m_kTargetBuilding = _findBuilding();
  // Happens once for a step, as UpdateLogic stops searching after a success.
  if (m_kTargetBuilding) City()->LookAtBuilding(m_kTargetBuilding->BuildingID());
  return bool(m_kTargetBuilding);
}

void LC_BeginnerTutorialSection_ClickModel::_responseCallback(SceneObject*) {
  // If the building or the city is gone, the tap doesn't count and the step stays open.
  if (!m_kTargetBuilding || !City()) return;
  m_bComplete = true;
  // The city gets the tap for the building itself; the tapped object isn't used.
  City()->OnTapSelectable(m_kTargetBuilding);
}

bool LC_BeginnerTutorialSection_ClickPushMap::_findTarget() {
  // For this kind of step, TargetBuildingTypeID holds the index of a chapter object.
  m_kTargetIndex = LC_Helper::GetChapterObjectByIndex(m_kRow.TargetBuildingTypeID);
  return bool(m_kTargetIndex);
}

void LC_BeginnerTutorialSection_ClickPushMap::_responseCallback(SceneObject*) {
  if (!m_kTargetIndex) return;
  m_bComplete = true;
  LC_Helper::SelectChapterIndex(m_kRow.TargetBuildingTypeID, 1);
}

// ---------------------------------------------------------------- for scripts

LC_TutorialSectionData::LC_TutorialSectionData(const LC_BeginnerTutorialSection_Click* kSection)
    : m_iSectionIndex(kSection->m_iIndex),
      m_iSectionType(kSection->m_kRow.SectionType),
      m_kDescript(kSection->m_kRow.Description > 0 ? LC_DBHelper::GetString(kSection->m_kRow.Description)
                                                   : ""),
      m_iFingerDirection(kSection->m_kRow.FingerDirection),
      m_iTargetBuildingTypeID(kSection->m_kRow.TargetBuildingTypeID),
      m_kUIType(kSection->m_kRow.UIType),
      m_kTargetNode(kSection->m_kRow.TargetNode),
      m_kCopyNode(kSection->m_kRow.CopyNode),
      m_kTargetNodeObject(kSection->m_kTargetNodeObject),
      m_kFocusPositionOffset(kSection->m_kFocus.position),
      m_kFocusRotationOffset(kSection->m_kFocus.rotation),
      m_kFocusScaleOffset(kSection->m_kFocus.scale),
      m_bShowArrow(kSection->_showsArrow()) {}

void Describe(engine::Class<LC_BeginnerTutorialSection_Click>& type) {
  type.Base<LC_BeginnerTutorialSectionBase>();
}

void Describe(engine::Class<LC_TutorialSectionData>& type) {
  using T = LC_TutorialSectionData;
  // Scripts see only the fields listed here, so one that is added to the constructor needs its
  // line, too.
  type.Scriptable()
      .New<const LC_BeginnerTutorialSection_Click*>()
      .Field<&T::m_iSectionIndex>()
      .Field<&T::m_iSectionType>()
      .Field<&T::m_kDescript>()
      .Field<&T::m_iFingerDirection>()
      .Field<&T::m_iTargetBuildingTypeID>()
      .Field<&T::m_kUIType>()
      .Field<&T::m_kTargetNode>()
      .Field<&T::m_kCopyNode>()
      .Field<&T::m_kTargetNodeObject>()
      .Field<&T::m_kFocusPositionOffset>()
      .Field<&T::m_kFocusRotationOffset>()
      .Field<&T::m_kFocusScaleOffset>()
      .Field<&T::m_bShowArrow>();
}
