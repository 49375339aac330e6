#include "net/NW_Request.h"

#include "app/GameMain.h"
#include "net/NW_NetworkManager.h"

void NW_Request::Send(const std::string& name, NW_Params fields, NW_Task::CallBack onAnswer) {
  fields.insert(fields.begin(), GameMain::Instance()->GetUidParam());
  SendIdLast(name, fields, std::move(onAnswer));
}

void NW_Request::SendIdLast(const std::string& name, const NW_Params& fields, NW_Task::CallBack onAnswer) {
  const engine::Ref<NW_NetworkManager> network = NW_NetworkManager::Instance();
  if (onAnswer)
    network->SendMessageToGameServerWithCallback(name, std::move(onAnswer), fields);
  else
    network->SendMessageToGameServer(name, fields);
}

bool NW_Request::IsAccepted(const NW_Task& task) {
  return task.m_kResponseData->GetUint32("status") == 1;
}
