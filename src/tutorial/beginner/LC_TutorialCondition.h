#pragma once

#include <string>
#include <string_view>
#include <vector>

// A test of the player's state, as the tutorials' table writes it: a keyword and its arguments, with single
// spaces between them, such as "BUILDING_LEVEL 1010000 3".
class LC_TutorialCondition {
 public:
  using Arguments = std::vector<std::string>;

  // One that can't be read is logged, and never holds.
  explicit LC_TutorialCondition(std::string_view kConditionText);
  // Conditions with "|" between them.
  static std::vector<LC_TutorialCondition> ParseList(std::string_view kText);

  // None holds while a video plays.
  bool Check() const;

 private:
  bool (*m_kTest)(const Arguments&) = nullptr;
  Arguments m_kValusList;
};
