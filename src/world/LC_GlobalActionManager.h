#pragma once

#include "stores/AS_Base.h"

// The marches that the client knows of, anybody's.
class LC_GlobalActionManager : public AS_Base {
 public:
  static LC_GlobalActionManager* Instance() {
    static LC_GlobalActionManager instance;
    return &instance;
  }

  void Init() {}
  void UpdateLogic() {}
};
