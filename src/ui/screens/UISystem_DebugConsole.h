#pragma once

#include <string>

// What developers may do while the game runs.
struct UISystem_DebugConsole {
  static inline std::string CHANGED_USERID_DEBUG;  // signs in as that user, unless empty
};
