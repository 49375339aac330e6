/*
 * Carries out the single steps of a guide: pointing at a control or a building, moving the city's
 * camera, showing a talk, and turning a screen to a goal. Apart from the camera step, Update keeps
 * trying to find its target, which may not be there yet, and m_bComplete is set once the step has
 * done its work or the player has tapped. Clicks and talks draw on the overlay m_kTutorialUI, and
 * the player's taps come back through their callbacks. The steps that open screens work through
 * Lua functions of those screens instead.
 */
#include "tutorial/recommended/Actions.h"

#include "app/scenes/LC_SceneManager.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/scene/CA_Controller_MainCity.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "engine/codecs/Text.h"
#include "engine/ui/widgets/ScrollView.h"
#include "engine/ui/widgets/Toggle.h"
#include "tutorial/TutorialScreens.h"
#include "ui/core/UI_TipManager.h"
#include "ui/helpers/UI_Helper.h"

using engine::Concat;
using engine::Log;
using engine::Ref;
using engine::SceneObject;
using engine::Transform;
using Overlay = UI_System_RecommendTutorial;
using enum LC_RecTutorialActionBase::ActionState;
using enum LC_RecTutorialBase::TutorialType;

static Ref<LC_Scene_MainCity> City() {
  return LC_SceneManager::Instance()->GetScene<LC_Scene_MainCity>(SceneType::ST_MAIN_CITY);
}

// ---------------------------------------------------------------- pointing at a screen

LC_RecTutorialAction_Click::LC_RecTutorialAction_Click(const targets::Target& kTarget)
    : m_kTargetUIType(kTarget.screen), m_kTargetPath(kTarget.path), m_kPositionOffset(kTarget.offset) {
  m_bShowMainNode = true;
}

bool LC_RecTutorialAction_Click::Update(double fCurrentTime) {
  constexpr float searchPatience = 5;  // in seconds
  if (!_init()) return true;
  // The search comes before the time limit, so a target found on the last update still counts.
  // Once it is found, the limit no longer applies.
  if (!m_bInitUI) m_bInitUI = _initUI();
  if (!m_bInitUI && fCurrentTime - m_fStartTime > searchPatience) return false;
  if (!_isStillOpen()) return false;
  // An interrupted step has to stay so; _updateActionState could otherwise turn it into a paused
  // one, which may run again.
  if (m_bInitUI && State() != AS_INTERRUPT) _updateActionState();
  _updateTutorialUI();
  return true;
}

// Repeats from the start on each update until it succeeds. A list that isn't at its top makes it
// fail too, so the scrolling counts against the five seconds. The callback comes last and hence
// runs once.
bool LC_RecTutorialAction_Click::_initUI() {
  m_kTargetUI = UI_Manager::Instance()->GetUISystem(m_kTargetUIType);
  m_kCanvasRoot = m_kTargetUI ? m_kTargetUI->GetTransform().Parent() : nullptr;
  m_kTragetUINode = UI_Helper::FindRecursiveUI(m_kCanvasRoot, m_kTargetPath);
  if (!m_kTragetUINode) return false;
  m_kTutorialUI->PlayAnimation(m_eArrowDirection);
  _joinCanvas(*m_kCanvasRoot);
  if (const auto list =
          m_kSrollRectNode.empty() ? nullptr : UI_Helper::FindRecursiveUI(m_kCanvasRoot, m_kSrollRectNode))
    m_kScrollRect = list->Get<engine::ScrollView>();
  if (!_holdScrollRect()) return false;
  m_kCallback();
  return true;
}

// A target that is gone interrupts the step. One that is merely switched off pauses it and frees
// the list, so the player can scroll; the step then runs again only when the list is back at its
// top. Whether another screen lies on top is checked here only outside a pause.
void LC_RecTutorialAction_Click::_updateActionState() {
  if (!m_kTargetUI || !m_kTragetUINode) return Interrupt();
  if (!TutorialScreens::IsSwitchedOn(UI_Helper::FindRecursiveUI(m_kCanvasRoot, m_kTargetPath)) ||
      !TutorialScreens::IsSwitchedOn(m_kTargetUI)) {
    m_eActionState = AS_PAUSE;
    if (m_kScrollRect) m_kScrollRect->SetEnabled(true);
  } else if (State() == AS_PAUSE) {
    if (_holdScrollRect()) m_eActionState = AS_RUNNING;
  } else if (!_inTop()) {
    Interrupt();
  }
}

// The main screen lies behind all others, so there it counts whether anything has opened since the guide
// began.
bool LC_RecTutorialAction_Click::_inTop() const {
  const bool isInCity = m_kTargetUIType.empty() || m_kTargetUIType == TutorialScreens::mainScreen;
  return UI_Manager::Instance()->IsSystemUIInTop(isInCity ? Overlay::id : m_kTargetUIType);
}

void LC_RecTutorialAction_Click::_updateTutorialUI() const {
  if (m_kTragetUINode)
    m_kTutorialUI->SetTargetUIObject(*m_kTragetUINode, m_kPositionOffset, m_bShowClickUI, m_bShowClickUI);
}

// A tap counts only while _inTop holds. If it is to be passed on but the checked condition isn't
// met, the step is interrupted before anything is pressed.
void LC_RecTutorialAction_Click::_focusClickCallBack() {
  if (!_inTop()) return;
  if (m_bExecuteClick && m_bCheckCondition && !m_bCondition) return Interrupt();
  if (!m_bExecuteClick || !m_kTragetUINode) {
    m_bComplete = true;
    return;
  }
  const auto button = m_kTragetUINode->Get<engine::Button>();
  const auto toggle = m_kTragetUINode->Get<engine::Toggle>();
  if (!button && !toggle) return;
  if (!(button ? button->Enabled() : toggle->Enabled())) return Interrupt();
  // The step is over before the click runs, so whatever the click sets off finds it already ended.
  // A toggle is set rather than flipped: one that is on stays on.
  m_bComplete = true;
  End();
  engine::Guarded(*m_kTragetUINode, [&] { button ? button->Click() : toggle->SetIsOn(true); });
}

bool LC_RecTutorialAction_Click::_holdScrollRect() const {
  if (!m_kScrollRect) return true;
  // One unit of slack counts as the top: at 0.6 the list is switched off and held, at 40 it stays
  // usable and the result is false. A list without content counts as being at its top.
  const bool isAtTop =
      !m_kScrollRect->Content() || std::abs(m_kScrollRect->Content()->AnchoredPosition().y) <= 1;
  m_kScrollRect->SetEnabled(!isAtTop);
  return isAtTop;
}

void LC_RecTutorialAction_Click::LetGo() {
  if (const auto list = std::exchange(m_kScrollRect, nullptr)) list->SetEnabled(true);
}

// ---------------------------------------------------------------- pointing at a building

void LC_RecTutorialAction_3DClick::_begin() {
  // The slot is settled once, at the start. If another building of the type becomes the highest
  // later, the arrow stays with this one.
  m_iBuildingSlotID = Store<AS_Building>()->GetMaxLevelBuildingSlotID(m_iBuildingTypeID);
}

bool LC_RecTutorialAction_3DClick::_initUI() {
  m_kBuilding = City() ? City()->FindBuilding(m_iBuildingSlotID) : nullptr;
  if (m_kBuilding) m_kTutorialUI->PlayAnimation(Overlay::ArrowDirection::AD_DOWN);
  return bool(m_kBuilding);
}

void LC_RecTutorialAction_3DClick::_updateActionState() {
  // Fetched anew on each update, so that no stale building is kept. If it is gone, or the city is,
  // the step is interrupted.
  m_kBuilding = m_kBuilding && City() ? City()->FindBuilding(m_iBuildingSlotID) : nullptr;
  if (!m_kBuilding || !_inTop()) Interrupt();
}

void LC_RecTutorialAction_3DClick::_updateTutorialUI() const {
  if (m_kBuilding) m_kTutorialUI->Set3DBuildingObject(*m_kBuilding);
}

void LC_RecTutorialAction_3DClick::_focusClickCallBack() {
  if (m_bExecuteClick) {
    if (!m_kBuilding || !City()) return;
    City()->OnTapSelectable(m_kBuilding);
  }
  m_bComplete = true;
}

// ---------------------------------------------------------------- the camera

static bool LookAt(float x, float z) {
  const auto camera = CA_Controller_MainCity::OfGame();
  if (camera) camera->LookAt({x, 0, z}, false);
  return bool(camera);
}

// If the target can't be shown, neither the callback nor m_bComplete follows. A place also ends
// the step at once, while a building only marks it complete.
void LC_RecTutorialAction_FocusOn::_begin() {
  const bool isPlace = m_bLeagueBox || m_bUnLockLand;
  if (!(isPlace ? _showPlace() : _showBuilding())) return;
  m_kCallback();
  m_bComplete = true;
  if (isPlace) End();
}

bool LC_RecTutorialAction_FocusOn::_showPlace() const {
  // The box goes before the land if both are set. Its position is doubled for the camera: (10, 7)
  // looks at (20, 14).
  if (m_bLeagueBox)
    return LookAt(static_cast<float>(m_bLeagueBox_posX) * 2, static_cast<float>(m_bLeagueBox_posY) * 2);
  if (City())
    City()->LookAtCityEvent(static_cast<int32_t>(m_v3UnLockLandPos.x),
                            static_cast<int32_t>(m_v3UnLockLandPos.z));
  return bool(City());
}

bool LC_RecTutorialAction_FocusOn::_showBuilding() const {
  // A level below 1 becomes INT32_MAX, which leaves no limit. A negative slot means that no
  // building fits.
  const int32_t slot = Store<AS_Building>()->GetMaxLevelBuildingSlotID(
      m_iBuildingTypeID, m_iBuildingLevel < 1 ? INT32_MAX : m_iBuildingLevel);
  if (slot < 0) {
    UI_TipManager::Instance()->RegisterTipTask(11000043);
    Log::Error(Concat("Need Create Building First.BuildingTypeID=", m_iBuildingTypeID));
    return false;
  }
  const Ref<LC_Building_Base> building = City() ? City()->GetBuildingBase(slot) : nullptr;
  if (!building) return false;
  // The building is selected before the camera moves, so it stays selected even if the camera is
  // missing and the result is false. The list of actions opens last, once the camera is on its
  // way.
  City()->OnSelectBuilding(slot);
  const engine::Vector2 centre = building->GetPosRect().Center();
  if (!LookAt(centre.x, centre.y)) return false;
  UI_Manager::Instance()->LoadUISystem("UI_SYSTEM_BUILDING_ACTION_LIST");
  return true;
}

bool LC_RecTutorialAction_FocusOn::Update(double /*fCurrentTime*/) {
  _init();
  return _isStillOpen();
}

// ---------------------------------------------------------------- talks

LC_RecTutorialAction_Talk::LC_RecTutorialAction_Talk(std::string kTargetUIType, int32_t kContentLanguage,
                                                     const std::string& kModelInfo)
    : m_kTargetUIType(std::move(kTargetUIType)),
      m_kTalkList{std::make_shared<LC_StoryTalkSection>(engine::ToText(kContentLanguage), kModelInfo)} {}

void LC_RecTutorialAction_Talk::_chooseGroups() const {
  m_kTutorialUI->SetMainNodeEnable(false, true, false);
}

bool LC_RecTutorialAction_Talk::Update(double /*fCurrentTime*/) {
  if (!_init()) return false;
  // _initUI is tried on each update until it succeeds; the callback then runs once, because
  // m_bTargetUIInit stays set.
  if (!m_bTargetUIInit && (m_bTargetUIInit = _initUI())) m_kCallback();
  return _isStillOpen();
}

Ref<Transform> LC_RecTutorialAction_Talk::_showTalk(bool bInTalkBox) {
  using Self = LC_RecTutorialAction_Talk;
  // The talk is set before its screen is looked for. While the screen is missing the result is
  // null, and the next update sets the talk again.
  m_kTutorialUI->SetTalkTutorial(m_kTalkList, engine::Bind<&Self::_continueCallback>(this),
                                 engine::Bind<&Self::_skipCallback>(this), bInTalkBox, bInTalkBox && m_bLight,
                                 true);
  const Ref<Transform> root = _canvasRootOf(m_kTargetUIType);
  return root && _joinCanvas(*root) ? root : nullptr;
}

void LC_RecTutorialAction_Talk::_continueCallback(int32_t iTalkIndex) {
  m_iCurTalkIndex = iTalkIndex;
  _report(Concat(":", iTalkIndex, "/", m_iTalkCount));
}

void LC_RecTutorialAction_Talk::_skipCallback() {
  m_bComplete = true;
  // Counts from 1: skipping a talk's first line reports ":1/1", whereas continuing with index 0
  // reports ":0/1". An introduction has a count of 0 and reports ":1/0".
  _report(Concat(":", m_iCurTalkIndex + 1, "/", m_iTalkCount));
}

LC_RecTutorialAction_Introduce::LC_RecTutorialAction_Introduce(const targets::Target& kTarget,
                                                               int32_t kContentLanguage,
                                                               const std::string& kModelInfo)
    : LC_RecTutorialAction_Talk(kTarget.screen, kContentLanguage, kModelInfo), m_kTargetPath(kTarget.path) {
  m_iTalkCount = 0;
}

void LC_RecTutorialAction_Introduce::_chooseGroups() const {
  m_kTutorialUI->SetMainNodeEnable(false, false, true);
}

bool LC_RecTutorialAction_Introduce::_initUI() {
  const Ref<SceneObject> node = UI_Helper::FindRecursiveUI(_showTalk(false), m_kTargetPath);
  if (node) m_kTutorialUI->SetIntroduceCircle(*node, m_eOffsetPositionType);
  return bool(node);
}

void LC_RecTutorialAction_Introduce::LetGo() {
  if (m_kTutorialUI) m_kTutorialUI->DestoryIntroduce();
}

// ---------------------------------------------------------------- screens' scripts

// Whether the script has that function.
template <class... A>
static bool CallScript(LC_LuaComponent& script, const char* name, const A&... arguments) {
  // A missing function gives false, which leaves the step incomplete, so the next update tries the
  // call again. What the script returns isn't used.
  const engine::LuaFunction function = script.GetLuaFunction(name);
  if (function)
    function(arguments...);
  else
    Log::Error(Concat("Can't find lua function '", name, "' in ", script.LuaFileName()));
  return bool(function);
}

bool LC_RecTutorialAction_OpenUI::Update(double fCurrentTime) {
  _init();
  if (m_eTutorialType == TT_NONE || m_kUIType.empty()) return false;
  if (!m_kProcessUI) {
    if (m_fStartTime > 0 && fCurrentTime - m_fStartTime > m_fWaitTime) return false;
    m_kProcessUI = UI_Manager::Instance()->GetUISystem(m_kUIType);
  }
  if (!m_kProcessUI) {
    _whileClosed();
    return true;
  }
  if (const auto script = m_kProcessUI->Get<LC_LuaComponent>())
    m_bComplete = _updateOpenUI(*script);
  else
    Log::Error(Concat("Can't find LC_LuaComponent in ", m_kProcessUI->Name()));
  return _isStillOpen();
}

void LC_RecTutorialAction_OpenUI::End() {
  // A click or a talk calls back once its target is found; this step calls back as it ends.
  m_kCallback();
  LC_RecTutorialActionBase::End();
}

bool LC_RecTutorialAction_OpenUI::_updateOpenUI(LC_LuaComponent& kScript) const {
  // A type without a case, or the wrong screen for its type, gives false and leaves the step
  // incomplete.
  switch (m_eTutorialType) {
    case TT_CREATE_BUILDING:
      return m_kUIType == "UI_SYSTEM_FREE_STYLE_BUILD" &&
             CallScript(kScript, "JumpToPageWithTargetID", m_kTaskObject.Y);
    case TT_TECH_UPGRADE:
      return CallScript(kScript, "JumpToTechnology", m_kTaskObject.Y);
    case TT_RECRUIT:
      return CallScript(kScript, "JumpToIndex", m_kTaskObject.Z, 0);
    case TT_AIRSHIP_PROGRAM:
      return m_kUIType == "UI_SYSTEM_PUSHMAP_MAIN" && CallScript(kScript, "OnChapterClick", 0);
    default:
      return false;
  }
}

void LC_RecTutorialAction_OpenNewUI::_whileClosed() {
  constexpr int32_t firstPlot = 3000001;
  // Update comes here repeatedly while the screen is still missing; exchange lets only the first
  // call through, so it is opened once.
  if (std::exchange(m_bLoading, true)) return;
  if (m_kUIType == "UI_SYSTEM_LAND_UNLOCK")
    ScreenScript::Open(m_kUIType, "lua_UT_Helper.CreateUnlockLandData", firstPlot, 0);
  else
    UI_Manager::Instance()->LoadUISystem(m_kUIType);
}

bool LC_RecTutorialAction_OpenNewUI::_updateOpenUI(LC_LuaComponent& kScript) const {
  if (m_eTutorialType != TT_BEGINNER_MISSION) return false;
  if (m_kUIType == "UI_SYSTEM_ACTIVE_TIP") return CallScript(kScript, "InitAirShipActive");
  const auto isMissions = [this](const char* ending) {
    return m_kUIType == Concat("UI_SYSTEM_BEGINNER_MISSION", ending);
  };
  if (isMissions("_TIP_TECH")) {
    // State 0 sends "Connection" and 1 sends "Completed"; other values call nothing and leave the
    // step incomplete.
    const int32_t state = m_kTaskObject.X;
    return (state == 0 || state == 1) &&
           CallScript(kScript, "RefreshUI", std::string(state ? "Completed" : "Connection"));
  }
  // For these screens being open is enough, and no function is called. The empty ending is
  // UI_SYSTEM_BEGINNER_MISSION itself.
  constexpr const char* onlyOpened[]{
      "",          "_TIP_MESSAGE",    "_TIP_BOX",      "_TIP_CHAPTER_START", "_TIP_CHAPTER_END",
      "_TIP_CHAT", "_TIP_ALERT_BLUE", "_TIP_ALERT_RED"};
  return std::ranges::any_of(onlyOpened, isMissions);
}
