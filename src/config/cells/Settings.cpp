/*
 * Collects client-wide settings from the config and filter-word tables, parsing them anew at each
 * call. Config rows are searched by EnumName and the first match ends the search, so a second row
 * of the same name has no effect.
 */
#include "config/cells/Settings.h"

#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"

namespace cells {

engine::OrderedMap<int32_t, float> CollectTimes() {
  engine::OrderedMap<int32_t, float> times;
  for (const auto& row : LC_DBManager::Instance()->m_kCSVGameConfig->m_kDataEntryTable) {
    if (row.EnumName != "CollectTime") continue;
    for (const std::string_view entry : engine::Split(row.ValueString, '|')) {
      const auto parts = engine::Split(entry, ' ');
      const auto kind = engine::ReadNumber<int32_t>(parts[0]);
      const auto seconds = parts.size() == 2 ? engine::ReadNumber<float>(parts[1]) : std::nullopt;
      // The first bad entry ends the parsing, but those before it stay: "1 60|x|2 90" leaves only
      // kind 1.
      if (!kind || !seconds) {
        engine::Log::Error(engine::Concat("GameConfig CollectTime can't be read: ", row.ValueString));
        break;
      }
      times.Set(*kind, *seconds);
    }
    break;
  }
  return times;
}

float CollectMinValue() {
  // Two different fallbacks: a row whose text isn't a number gives 0, a missing row gives 0.00001.
  for (const auto& row : LC_DBManager::Instance()->m_kCSVGameConfig->m_kDataEntryTable)
    if (row.EnumName == "CollectMinValue") return engine::ReadNumber<float>(row.ValueString).value_or(0);
  return 0.00001f;
}

std::vector<std::string> FilterWords() {
  std::vector<std::string> words;
  if (const auto* row = LC_DBManager::Instance()->m_kCSVFilterWords->GetEntryPtr(1))
    for (const std::string_view word : engine::Split(row->filter, ','))
      if (!word.empty()) words.emplace_back(word);
  return words;
}

}  // namespace cells
