#include "ui/widgets/InputFilter.h"

#include "engine/core/Class.h"
#include "engine/ui/widgets/InputField.h"
#include "ui/widgets/FW_Manager.h"

void InputFilter::OnStarted() {
  Get<engine::InputField>()->Changed.Add(engine::Bind<&InputFilter::OnChanged>(this));
}

void InputFilter::OnChanged(std::string value) {
  const engine::Ref<FW_Manager> filter = FW_Manager::Instance();
  filter->Init();
  if (filter->IsReady()) Get<engine::InputField>()->SetContent(filter->Replace(value));
}

void Describe(engine::Class<InputFilter>& type) {
  type.Base<engine::Behaviour>();
}
