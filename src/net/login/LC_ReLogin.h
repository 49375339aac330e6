#pragma once

#include <cstdint>

#include "engine/core/Task.h"
#include "engine/core/Value.h"

// Signs the player in again while the game runs, after his session has ended. Nothing in the client uses it:
// a restart does.
struct LC_ReLogin {
  static engine::Task ReLogin();
  // Asks the player to leave.
  static void ShowUnableConnectTips(int32_t languageId);
  static void OnUnableConnectToServer(engine::Value::List args);
  static void OnUnConnectUIClose();

  static inline bool m_bInLoginState = false;  // one is under way
};
