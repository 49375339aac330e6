#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/core/Singletons.h"
#include "engine/core/Task.h"

// The texts that are shown before the game's tables are loaded, out of the file "GameStartLanguage.json".
class GS_GameStartLangauge {
 public:
  struct LanguageEntry {
    // In English when there is none in that language.
    std::string GetContent(std::string_view kType, const std::vector<std::string>& args) const;

    int32_t m_iID = 0;
    engine::OrderedMap<std::string, std::string> m_kLanguageMap;  // by the languages' codes
  };

  static constexpr int32_t DEFAULT_LANGUAGE = 3;  // in UT_Helper::LanguageType
  static constexpr const char* DEFAULT_LANGUAGE_STRING = "en";

  static GS_GameStartLangauge* Instance() { return engine::PerApp<GS_GameStartLangauge>(); }

  engine::Task Init();
  // In the player's language, filled with the arguments; empty when there is no such text.
  std::string GetString(int32_t iID, const std::vector<std::string>& args = {});
  // The code of the language that the last text was looked up in.
  const std::string& pro_kLanguageType() const { return m_kLanguageType; }

  static std::string pro_LanguageConfigPath();

 private:
  static engine::Task _loadJsonConfig(GS_GameStartLangauge* self);
  void _parseFile(std::string_view kText);

  std::string m_kLanguageType;
  engine::OrderedMap<int32_t, LanguageEntry> m_kMap;
};
