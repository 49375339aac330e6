#include "net/NW_HandlerManager.h"

#include "engine/core/Class.h"

void NW_HandlerManager::Init() {
  m_kHandlerMap.Clear();
  m_kTaskList.clear();
  _registerHandlers();
}

void NW_HandlerManager::_registerHandler(const std::string& kName, _handler handler) {
  m_kHandlerMap.Set(kName, std::move(handler));
}

void NW_HandlerManager::OnStep() {
  if (m_kTaskList.empty()) return;
  const std::shared_ptr<NW_Task> task = m_kTaskList.front();
  if (task->m_callback) {
    task->Handle([&] { task->m_callback(task.get()); });
    ProcessMsg(task.get());
  } else {
    const engine::LuaFunction callback = task->m_luaCallbak;
    ProcessMsg(task.get());
    task->Handle([&] { callback(task->m_kResponseData, task->kRequestCacheData()); });
  }
  // A callback may have started everything anew.
  if (!m_kTaskList.empty() && m_kTaskList.front() == task) m_kTaskList.pop_front();
  task->Free();
}

void NW_HandlerManager::ProcessMsg(NW_Task* task) {
  const std::string& address = task->m_kNetAddress;
  if (task->m_kResponseError) {
    GS_GameLog::LogError("Http Error " + address + "/" + *task->m_kResponseError);
    return;
  }
  const std::string_view name = std::string_view(address).substr(address.rfind('/') + 1);
  if (const _handler* found = m_kHandlerMap.Find(name)) {
    const _handler handler = *found;
    task->Handle([&] { handler(task); });
  }
  if (task->m_kResponseData)
    task->Handle([&] { UpdateAssets(*task->m_kResponseData, task->kRequestCacheData().get()); });
}

void Describe(engine::Class<NW_HandlerManager>& type) {
  type.Base<engine::Behaviour>();
}
