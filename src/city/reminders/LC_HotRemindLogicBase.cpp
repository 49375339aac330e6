#include "city/reminders/LC_HotRemindLogicBase.h"

#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "util/UT_Math.h"

using enum HotRemindDefine::RemindLogicStandard;

LC_HotRemindLogicBase::Answer LC_HotRemindLogicBase::Calculate(Standard eStandard,
                                                               const Arguments& kParams) const {
  if (eStandard == RTT_NONE && m_eUnasked != Unasked::AnswersNothingWaits) {
    if (m_eUnasked == Unasked::LogsError) engine::Log::Error("Unknow calculation standard enum.");
    return {};
  }
  const Answer whole = _calculate(kParams, eStandard);
  if (!whole) return {};
  // Whether something can be worn is told whatever is asked.
  const bool tellsResult = eStandard == RTT_SIMPLE_TIPS || eStandard == RTT_BOTH ||
                           m_eLogicType == HotRemindDefine::RemindLogicType::RLT_EQUIP_CANWEAR;
  const bool tellsNumber = eStandard == RTT_NUM_TIPS || eStandard == RTT_BOTH;
  return RemindAnswer{tellsResult && whole->result, tellsNumber ? whole->number : 0};
}

bool LC_HotRemindLogicBase::SimpleCalculate(const Arguments& kParams) const {
  return m_bHasQuickAnswer && Calculate(RTT_SIMPLE_TIPS, kParams).value_or(RemindAnswer()).result;
}

std::optional<int32_t> LC_HotRemindLogicBase::FirstArgument(const Arguments& kParams) {
  if (kParams.empty()) return {};
  const engine::Value& first = kParams.front();
  if (first.IsNumber()) return UT_Math::ParseInt(engine::ExactText(first.Number()));
  return first.IsText() ? UT_Math::ParseInt(first.Text()) : 0;
}
