#include "city/jobs/UI_Main_AccelerationItem.h"

#include "app/scenes/LC_SceneManager.h"
#include "city/jobs/JobProgress.h"
#include "engine/core/Class.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Slider.h"
#include "stores/world/AS_GlobalAction.h"
#include "ui/core/UI_GlobalParameters.h"
#include "ui/core/UI_Manager.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/lua/ScreenScript.h"
#include "world/scene/LC_Scene_World.h"

void UI_Main_AccelerationItem::SetData(uint64_t ActionID, std::string des, float actionTotalTime,
                                       float actionLeftTime) {
  m_ullActionID = ActionID;
  m_kDesData = std::move(des);
  m_fActionTotlaTime = actionTotalTime;
  m_fActionLeftTime = actionLeftTime;
  const auto marches = Store<AS_GlobalAction>();
  m_bGlobalAction = marches && std::ranges::count(marches->GetGlobalActionIDList(), ActionID) > 0;
  _refresh();
}

void UI_Main_AccelerationItem::UpdateData(float actionLeftTime) {
  m_fActionLeftTime = actionLeftTime;
  _refresh();
  m_bFree = m_bGlobalAction || actionLeftTime <= m_fFreeTime;
  m_kAccelerationButtonText->SetContent(m_bFree ? "Free" : "Acceleration");
}

void UI_Main_AccelerationItem::_refresh() {
  const bool takesTime = m_fActionTotlaTime > 0;
  m_kDes->SetContent(m_kDesData);
  m_kTimeText->Owner()->SetActive(takesTime);
  m_kProcessbar->Owner()->SetActive(takesTime);
  m_kAccelerationButton->SetActive(takesTime && !m_bGlobalAction);
  m_kTimeText->SetContent(UI_Helper::GetTimeString(m_fActionLeftTime));
  m_kProcessbar->SetValue(JobProgress(m_fActionTotlaTime, m_fActionLeftTime));
}

void UI_Main_AccelerationItem::Btn_Acceleration() {
  if (m_bFree) return;
  UI_GlobalParameters::SetGlobalParameter("TargetLocalActionID", m_ullActionID);
  UI_GlobalParameters::SetGlobalParameter("TopBarDes", "Acceleration");
  const auto id = static_cast<int32_t>(m_ullActionID);
  const UI_Manager::LoadCallback show = [id, isMarch = m_bGlobalAction](engine::SceneObject* screen) {
    ScreenScript::Call(*screen, "ShowNormalAcceleractionNode", isMarch ? id : 0, isMarch ? 0 : id);
  };
  UI_Manager::Instance()->LoadUISystem("UI_SYSTEM_ACCELERATION", show);
}

void UI_Main_AccelerationItem::Btn_Bg() {
  if (!m_bGlobalAction) return;
  const auto world = LC_SceneManager::Instance()->GetScene<LC_Scene_World>(SceneType::ST_WORLD);
  if (!world) return;
  world->SetFollowID(m_ullActionID);
  world->SetSelectWorldEntryID(0);
  UI_Manager::Instance()->LoadUISystem("UI_SYSTEM_MAP_ACTION");
}

void Describe(engine::Class<UI_Main_AccelerationItem>& type) {
  using T = UI_Main_AccelerationItem;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kDes>()
      .Field<&T::m_kTimeText>()
      .Field<&T::m_kProcessbar>()
      .Field<&T::m_kAccelerationButton>()
      .Field<&T::m_kAccelerationButtonText>()
      .Field<&T::m_fFreeTime>()
      .Method<&T::Btn_Acceleration>()
      .Method<&T::Btn_Bg>();
}
