#pragma once

#include <cstdint>
#include <string_view>

class ConfigTable;
class LC_DBManager;

// The text tables by language id.
struct LanguageTexts {
  int32_t id;
  ConfigTable& (*Table)(const LC_DBManager& manager);
  // Empty when there is no such text.
  std::string_view (*Text)(const LC_DBManager& manager, int32_t textId);
};

bool HasLanguage(int32_t id);
// Those of English for any id that isn't a language.
const LanguageTexts& TextsOf(int32_t id);
