#pragma once

// What screens share.
struct UI_Helper {
  // Reads what is shown of currencies and attributes out of the game tables.
  static void InitStatic() {}
};
