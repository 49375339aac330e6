#pragma once

#include <string>

struct UT_ClipboardTools {
  static void Copy(const std::string& kInput);
  static std::string Past();
};
