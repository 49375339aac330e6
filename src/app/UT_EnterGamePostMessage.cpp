#include "app/UT_EnterGamePostMessage.h"

#include "ui/core/UI_Manager.h"

void UT_EnterGamePostMessage::ReUse() {
  m_kPopupMap.Clear();
  m_kUIList.clear();
  m_iCurIndex = -1;
  m_bDequeue = false;
}

void UT_EnterGamePostMessage::EnQueue(const std::string& kID, engine::LuaTable kArguments) {
  if (m_bDequeue || !m_kPopupMap.Add(kID, std::move(kArguments))) return;
  m_kUIList.push_back(kID);
}

void UT_EnterGamePostMessage::DeQueue() {
  if (m_kUIList.empty()) return;
  m_iCurIndex = 0;
  m_bDequeue = true;
  _dequeue();
}

void UT_EnterGamePostMessage::UpdateLogic(double /*fProcessTime*/) {
  if (!m_bDequeue) return;
  const engine::Ref<engine::SceneObject> screen = UI_Manager::Instance()->GetUISystem(m_kUIList[m_iCurIndex]);
  if (screen && screen->ActiveInHierarchy()) return;  // the player hasn't closed it yet
  ++m_iCurIndex;
  _dequeue();
}

void UT_EnterGamePostMessage::_dequeue() {
  if (m_iCurIndex >= static_cast<int32_t>(m_kUIList.size())) {
    ReUse();
    return;
  }
  const std::string kID = m_kUIList[m_iCurIndex];
  if (const engine::LuaTable kArguments = *m_kPopupMap.Find(kID))
    UI_Manager::Instance()->LoadUISystemLua(kID, kArguments);
  else
    UI_Manager::Instance()->LoadUISystem(kID);
}
