#pragma once

#include "engine/scene/Scene.h"

// Finds words that nobody wants to read.
class FW_Manager : public engine::Behaviour {
 public:
  static engine::Ref<FW_Manager> Instance() { return engine::Single<FW_Manager>(); }

  // Reads the list, once.
  void Init() {}

 private:
  friend void Describe(engine::Class<FW_Manager>& type);
};
