#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Value.h"

// What is looked up in the game tables by more than a row's id. Main thread only, once the tables are loaded.
class LC_DBHelper {
 public:
  static LC_DBHelper* Instance();

  // The text in the player's language, empty when there is none. Its placeholders, "$1$" and the like, are
  // filled from left to right whatever their digits say; equal ones get the same argument. "$$" is none.
  static std::string GetString(int32_t iID, const std::vector<std::string>& kArguments = {});
  // The name of quality 1 to 5, or none.
  static engine::Value GetQualityString(int32_t iQuality);

  // A bonus by the name of its AtttibuteType. The first argument is its amount and is changed to the form
  // shown.
  std::string GetBuffName(std::string_view kName, std::vector<std::string>& kArguments) const;
  // The colour is written as "FF8000".
  std::string GetBuffNameColor(std::string_view kName, std::string_view kColor,
                               std::vector<std::string>& kArguments) const;
  // 0 when there is no such attribute.
  int32_t GetBuffCSVID(std::string_view kName) const;
};
