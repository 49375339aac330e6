#include "city/scene/CityRequest.h"

#include "app/GameMain.h"
#include "engine/core/Clock.h"
#include "net/NW_NetworkManager.h"

void CityRequest::Send(const std::string& name, NW_Params fields, NW_Task::CallBack onAnswer) {
  fields.insert(fields.begin(), GameMain::Instance()->GetUidParam());
  const engine::Ref<NW_NetworkManager> network = NW_NetworkManager::Instance();
  if (onAnswer)
    network->SendMessageToGameServerWithCallback(name, std::move(onAnswer), fields);
  else
    network->SendMessageToGameServer(name, fields);
}

bool CityRequest::IsAccepted(const NW_Task& task) {
  return task.m_kResponseData->GetUint32("status") == 1;
}

float CityRequest::AnswerDeadline() {
  constexpr float margin = 2;  // seconds that a request may spend in the client's queues
  const std::chrono::duration<float> timeOut = NW_NetworkManager::Instance()->m_kTimeOut;
  return engine::Clock::Real() + timeOut.count() + margin;
}
