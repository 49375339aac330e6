#pragma once

#include "engine/core/Singletons.h"

// The red dots and counts on buttons.
class LC_HotRemindManager {
 public:
  static LC_HotRemindManager* Instance() { return engine::PerGame<LC_HotRemindManager>(); }

  void Init() {}
};
