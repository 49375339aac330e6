#include "net/NW_Request.h"

#include "app/GameMain.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "net/NW_NetworkManager.h"
#include "net/PendingRequest.h"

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

void NW_Request::SendFrom(const engine::Component& button, const std::string& name, NW_Params fields,
                          NW_Task::CallBack onAnswer) {
  engine::Ref<engine::CanvasGroup> group = button.Get<engine::CanvasGroup>();
  if (!group) group = &button.Owner()->Add<engine::CanvasGroup>();
  if (!group->IsInteractable()) return;
  group->SetInteractable(false);
  // The callback goes with the request, however that ends.
  const std::shared_ptr<void> lock(nullptr, [group](void*) {
    if (group) group->SetInteractable(true);
  });
  Send(name, std::move(fields), [lock, onAnswer](NW_Task* task) { return onAnswer && onAnswer(task); });
}

static engine::Task AskAgain(std::string name, NW_Params fields, NW_Task::CallBack onAnswer) {
  const auto isAnswered = std::make_shared<bool>(false);
  while (!*isAnswered) {
    NW_Request::SendIdLast(name, fields, [=](NW_Task* task) {
      *isAnswered = true;
      return onAnswer(task);
    });
    co_await engine::Seconds(PendingRequest::patience);
  }
}

void NW_Request::Ask(engine::Behaviour& shown, const std::string& name, const NW_Params& fields,
                     const NW_Task::CallBack& onAnswer) {
  if (shown.Owner()->ActiveInHierarchy())
    shown.RunTask(AskAgain(name, fields, onAnswer));
  else
    SendIdLast(name, fields, onAnswer);
}

bool NW_Request::IsAccepted(const NW_Task& task) {
  return task.m_kResponseData->GetUint32("status") == 1;
}
