#pragma once

#include <span>
#include <string_view>

#include "engine/ui/text/Text.h"

// What the program asks of the scripts, and what it offers to those who set up objects for them.
struct LC_LuaHelper {
  // The classes to choose from for an object's export nodes; the empty name is the object itself.
  static const std::span<const std::string_view> ms_ExportNodeType;
  // -1 when it isn't among them.
  static int32_t GetExportNodeTypeIndex(std::string_view kTypeName);

  // In the player's language.
  static void SetLanguageText(int32_t iTextID, engine::Text* kText);
};
