#pragma once

#include "engine/scene/Behaviour.h"

namespace engine {
class InputField;
}

// A panel on which developers try out the globe's speeds. The placeholders hold the first values.
class EarthParam : public engine::Behaviour {
 public:
  // Nothing changes while a field is empty.
  void Confirm();

  engine::Ref<engine::InputField> m_kRotateSpeed, m_kDragSpeed, m_kXrecoverSpeed, m_kYrecoverSpeed;

 private:
  friend void Describe(engine::Class<EarthParam>& type);

  void OnStep() override;

  bool m_bInit = false;
};
