#include "tutorial/recommended/LC_RecTutorialBase.h"

#include "app/scenes/LC_SceneManager.h"
#include "engine/core/Class.h"
#include "tutorial/TutorialScreens.h"
#include "tutorial/recommended/LC_RecTutorialActionBase.h"
#include "tutorial/recommended/UI_System_RecommendTutorial.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"

using Overlay = UI_System_RecommendTutorial;
using enum LC_RecTutorialActionBase::ActionState;
using enum LC_RecTutorialBase::TutorialType;

LC_RecTutorialBase::LC_RecTutorialBase() = default;
LC_RecTutorialBase::~LC_RecTutorialBase() = default;

void LC_RecTutorialBase::Init(int32_t iID, int32_t iTaskID, std::string_view kTaskObject,
                              TutorialType eType) {
  InitByCondition(iID, *UT_Helper::ParseVectorInt4Parameter(kTaskObject), 0, eType);
  m_iRecTaskID = iTaskID;
}

void LC_RecTutorialBase::InitByCondition(int32_t iID, const Goal& kCondition, int32_t iStartIndex,
                                         TutorialType eType) {
  m_iTutorialID = iID;
  m_kTaskObject = kCondition;
  m_iStartIndex = iStartIndex;
  m_eType = eType;
  m_bConditionTutorialStart = false;
}

bool LC_RecTutorialBase::TaskObjectCheck(const Goal& kGoal) const {
  const Goal& own = m_kTaskObject;
  return own.X == kGoal.X && own.Y == kGoal.Y && own.Z == kGoal.Z && own.W == kGoal.W;
}

LC_RecTutorialActionBase* LC_RecTutorialBase::GetCurTutorialAction() const {
  const auto index = static_cast<size_t>(m_iCurActionIndex);
  return index < m_kTutorialActionList.size() ? m_kTutorialActionList[index].get() : nullptr;
}

bool LC_RecTutorialBase::CanStart() {
  const bool isInCity = LC_SceneManager::Instance()->GetCurrentShowSceneType() == SceneType::ST_MAIN_CITY;
  return (isInCity || m_eType == TT_FIRST_ENTER_BIG_MAP) &&
         UI_Manager::Instance()->IsUIOpened(TutorialScreens::mainScreen);
}

void LC_RecTutorialBase::ReloadAction() {
  _dropActions();
  _addActions();
}

void LC_RecTutorialBase::_dropActions() {
  if (LC_RecTutorialActionBase* action = GetCurTutorialAction()) action->LetGo();
  m_kTutorialActionList.clear();
}

void LC_RecTutorialBase::Start() {
  m_eRenderLayer = RenderLayer::RL_NONE;
  m_bConditionTutorialStart = true;
  m_bForceEnd = false;
  m_iCurActionIndex = m_iStartIndex;
  _checkCondition();
  if (!Overlay::Find()) UI_Manager::Instance()->LoadUISystem(Overlay::id);
  m_kTutorialUI = Overlay::Find();
  isUICreated = bool(m_kTutorialUI);
  if (m_kTutorialUI) m_kTutorialUI->SetRecTutorial(this);
}

bool LC_RecTutorialBase::Update(double fCurrentTime) {
  // The back key closes the overlay, and so do others who clear the screen.
  if (m_bForceEnd || !m_kTutorialUI) return false;
  if (m_iRecTaskID > 0 && LC_Helper::CheckTaskFinishState(m_iRecTaskID)) return false;
  return _runAction(fCurrentTime);
}

bool LC_RecTutorialBase::_runAction(double fCurrentTime) {
  const engine::Ref<LC_RecTutorialActionBase> action = GetCurTutorialAction();
  if (!action) return false;
  if (action->State() == AS_IDLE)
    action->Start(fCurrentTime, m_bCondition, engine::Bind<&LC_RecTutorialBase::_actionComplete>(this),
                  m_iTutorialID, m_iRecTaskID, m_eType);
  const bool goesOn = action && action->Update(fCurrentTime);
  if (!action) return false;  // a script that it called has ended the guide

  switch (action->State()) {
    case AS_INTERRUPT:
      action->End();
      return false;
    case AS_PAUSE:
      if (m_kTutorialUI && m_kTutorialUI->pro_NodeEnable())
        m_kTutorialUI->SetMainNodeEnable(false, false, false);
      break;
    case AS_RUNNING:
      if (m_kTutorialUI && action->m_bShowMainNode && !m_kTutorialUI->pro_NodeEnable())
        m_kTutorialUI->SetMainNodeEnable(true, false, false);
      if (!goesOn) action->End();
      break;
    case AS_IDLE:
    case AS_END:
      ++m_iCurActionIndex;
  }
  return true;
}

void LC_RecTutorialBase::End(bool bUnloadUI) {
  _dropActions();
  // The next guide may not come at once, or may have taken the overlay already.
  if (m_kTutorialUI && m_kTutorialUI->RecTutorial() == this) {
    m_kTutorialUI->SetRecTutorial(nullptr);
    m_kTutorialUI->SetMainNodeEnable(false, false, false);
  }
  m_kTutorialUI = nullptr;
  m_iCurActionIndex = 0;
  m_bConditionTutorialStart = false;
  m_eRenderLayer = RenderLayer::RL_NONE;
  if (bUnloadUI) UI_Manager::Instance()->UnLoadUISystem(Overlay::id);
}

void LC_RecTutorialBase::_changeUIRenderLayer(bool bBehind) {
  const auto mainScreen = UI_Manager::Instance()->GetUISystem(TutorialScreens::mainScreen);
  if (!m_kTutorialUI || !mainScreen) return;
  if (bBehind)
    m_kTutorialUI->GetTransform().SetSiblingIndex(std::max(mainScreen->GetTransform().SiblingIndex() - 1, 0));
  else
    m_kTutorialUI->GetTransform().MakeLast();
  m_eRenderLayer = bBehind ? RenderLayer::RL_BEHIND : RenderLayer::RL_FORWARD;
}

void Describe(engine::Class<LC_RecTutorialBase>& type) {
  using T = LC_RecTutorialBase;
  type.Base<engine::Object>()
      .Enum<TT_NONE, TT_CREATE_BUILDING, TT_UPGRADE_BUILDING, TT_RECRUIT, TT_TECH_UPGRADE, TT_REPAIR_CURE,
            TT_LEAGUE_JOIN, TT_CHANGE_NAME, TT_FIRST_HERO_TALENT, TT_FIRST_TECH, TT_FIRST_ENTER_BIG_MAP,
            TT_AIRSHIP_PROGRAM, TT_HERO_TALENT, TT_FIGHT_MONSTER, TT_UNLOCK_LAND, TT_LEAGUE_BASE,
            TT_SEND_TASK, TT_HERO, TT_PRODUCE_EQUIP, TT_BACKPACK, TT_COMMANDER, TT_BEGINNER_MISSION>()
      .Property<&T::pro_ActionIndex>()
      .Property<&T::pro_StartState>();
}
