#pragma once

#include <optional>

#include "city/reminders/HotRemindDefine.h"
#include "engine/core/Value.h"

// Whether something waits for the player, and how much of it.
struct RemindAnswer {
  bool result = false;
  int32_t number = 0;

  static RemindAnswer Count(int32_t count) { return {count > 0, count}; }
  bool operator==(const RemindAnswer&) const = default;
};

// Answers one question about the player's state, out of the stores and the tables. It keeps nothing between
// two answers.
struct LC_HotRemindLogicBase {
  using Standard = HotRemindDefine::RemindLogicStandard;
  using Arguments = engine::Value::List;
  // None where it gives no answer, as most do without their store.
  using Answer = std::optional<RemindAnswer>;
  // What it makes of RTT_NONE.
  enum class Unasked { AnswersNothingWaits, LogsError, IsSilent };

  // With only what the standard asks for.
  Answer Calculate(Standard eStandard, const Arguments& kParams) const;
  // False for most logics: they have no quick answer.
  bool SimpleCalculate(const Arguments& kParams) const;

  // The first one, as a number or in digits; 0 for anything else. None when there is none.
  static std::optional<int32_t> FirstArgument(const Arguments& kParams);

  HotRemindDefine::RemindLogicType m_eLogicType;
  Answer (*_calculate)(const Arguments& kParams, Standard eStandard);
  Unasked m_eUnasked = Unasked::AnswersNothingWaits;
  bool m_bHasQuickAnswer = false;
};
