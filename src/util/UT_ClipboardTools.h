#pragma once

#include <string>

#include "engine/core/ClassFwd.h"

struct UT_ClipboardTools {
  static void Copy(const std::string& kInput);
  static std::string Past();
};
void Describe(engine::Class<UT_ClipboardTools>& type);
