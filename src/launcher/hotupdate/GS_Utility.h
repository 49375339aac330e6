#pragma once

#include <cstdint>
#include <string>

// Sizes as the launcher shows them.
struct GS_Utility {
  // Rounded to two decimals.
  static float GetFileSizeKb(uint64_t bytes);
  static float GetFileSizeMb(uint64_t bytes);
  // "4.88KB", and "1MB" from 0.01 MB on.
  static std::string GetFileSizeStr(uint64_t bytes);
};
