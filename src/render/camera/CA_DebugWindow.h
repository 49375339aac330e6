#pragma once

#include <vector>

#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/InputField.h"
#include "ui/core/UI_Base.h"

// A developers' screen that tunes the touch camera of the current controller while the game runs.
class CA_DebugWindow : public UI_Base {
 private:
  friend void Describe(engine::Class<CA_DebugWindow>& type);

  struct Setting {
    engine::InputField* field;
    float* value;
  };

  void OnStarted() override;
  void OnStep() override;
  void _close();
  std::vector<Setting> _settings() const;  // none without a controller

  engine::Ref<engine::InputField> m_kZoomMin, m_kZoomMax, m_kOverZoomMargin, m_kOverDragMargin;
  engine::Ref<engine::InputField> m_kFollowFactor, m_kScrollDamping, m_kDragThreshold;
  engine::Ref<engine::Button> m_kCloseButton;
};
