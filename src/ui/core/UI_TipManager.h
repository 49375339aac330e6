#pragma once

#include "engine/scene/Scene.h"

// Short messages, and questions that the player answers.
class UI_TipManager : public engine::Behaviour {
 public:
  static engine::Ref<UI_TipManager> Instance() { return engine::Single<UI_TipManager>(); }

  void Init() {}

 private:
  friend void Describe(engine::Class<UI_TipManager>& type);
};
