#pragma once

#include "engine/scene/Behaviour.h"

// Masks forbidden words in the input field on the same object while they are typed.
class InputFilter : public engine::Behaviour {
 private:
  friend void Describe(engine::Class<InputFilter>& type);

  void OnStarted() override;
  void OnChanged(std::string value);
};
