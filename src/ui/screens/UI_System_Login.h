#pragma once

// The screen on which the player signs in.
struct UI_System_Login {
  static inline bool m_bLoginUIEnable = false;  // it is shown, and has a picture of its own
};
