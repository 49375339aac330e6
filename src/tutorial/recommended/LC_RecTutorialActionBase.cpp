#include "tutorial/recommended/LC_RecTutorialActionBase.h"

#include "engine/codecs/Text.h"
#include "engine/core/ClassInfo.h"
#include "launcher/telemetry/UT_ReportManagerImpl.h"
#include "tutorial/recommended/UI_System_RecommendTutorial.h"
#include "ui/core/UI_Manager.h"

void LC_RecTutorialActionBase::Start(double fCurrentTime, bool bCondition, ActionCallBack kCallback,
                                     int32_t iTutorialID, int32_t iTaskID, TutorialType eType) {
  m_eActionState = ActionState::AS_RUNNING;
  m_fStartTime = fCurrentTime;
  m_bCondition = bCondition;
  m_kCallback = std::move(kCallback);
  m_iTutorialID = iTutorialID;
  m_iRecTaskID = iTaskID;
  m_eType = eType;
  _begin();
}

void LC_RecTutorialActionBase::End() {
  m_eActionState = ActionState::AS_END;
  m_kCallback = {};
  _report("");
  LetGo();
}

bool LC_RecTutorialActionBase::_init() {
  if (!m_kTutorialUI && (m_kTutorialUI = UI_System_RecommendTutorial::Find())) {
    _chooseGroups();
    m_kTutorialUI->m_kClickCallBack = {this, [this] {
                                         if (State() == ActionState::AS_RUNNING) _focusClickCallBack();
                                       }};
  }
  return m_kTutorialUI && State() != ActionState::AS_END;
}

void LC_RecTutorialActionBase::_chooseGroups() const {
  m_kTutorialUI->SetMainNodeEnable(m_bShowMainNode, false, false);
}

bool LC_RecTutorialActionBase::_isStillOpen() {
  if (m_bComplete) End();
  return !m_bComplete;
}

engine::Ref<engine::Transform> LC_RecTutorialActionBase::_canvasRootOf(const std::string& kUIType) {
  const auto screen = UI_Manager::Instance()->GetUISystem(kUIType);
  return screen ? screen->GetTransform().Parent() : nullptr;
}

bool LC_RecTutorialActionBase::_joinCanvas(engine::Transform& kCanvasRoot) const {
  const auto own = m_kTutorialUI->Owner()->GetAbove<engine::Canvas>();
  const auto other = kCanvasRoot.Owner()->GetAbove<engine::Canvas>();
  if (!own || !other) return false;
  if (own->SortingOrder() < other->SortingOrder())
    m_kTutorialUI->GetTransform().SetParent(&kCanvasRoot, false);
  return true;
}

void LC_RecTutorialActionBase::_report(const std::string& kDetail) const {
  const auto telemetry = UT_ReportManagerImpl::Instance();
  if (m_iTutorialID < 1 || !telemetry) return;
  telemetry->ReportCommonData(FunnelDataType::FDT_GUIDE_SECTION, engine::ToText(m_iTutorialID), 0,
                              engine::ToText(m_iRecTaskID),
                              *engine::enumOf<TutorialType>->NameOf(static_cast<int64_t>(m_eType)) + kDetail);
}
