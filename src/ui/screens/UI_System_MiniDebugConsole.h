#pragma once

#include <memory>

#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "ui/core/UI_Base.h"

// Shows developers the errors that happen while they play.
class UI_System_MiniDebugConsole : public UI_Base {
 public:
  void OnButtonClear();

 private:
  friend void Describe(engine::Class<UI_System_MiniDebugConsole>& type);

  void OnEnabled() override;
  void OnDisabled() override;

  engine::Ref<engine::Text> m_kConsole;
  engine::Ref<engine::Button> m_kButton;
  std::shared_ptr<void> m_kLogMessages;
};
