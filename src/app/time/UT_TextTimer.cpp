/*
 * Updates a text widget at intervals, with either a countdown or the server's time.
 * SetReminingTime notes the start, and OnStep works out the rest from the time passed since then,
 * so late frames add no error. m_fTimeTickMark is both the time of the last text and, below 0, the
 * sign that the timer is stopped.
 */
#include "app/time/UT_TextTimer.h"

#include "app/time/UT_TimeManager.h"
#include "config/LC_DBHelper.h"
#include "engine/core/Class.h"
#include "engine/ui/text/Text.h"

static double Now() {
  return UT_TimeManager::Instance()->GetProcessTime();
}

engine::Text* UT_TextTimer::pro_AttackText() {
  if (!m_kAttackText) m_kAttackText = Get<engine::Text>();
  return m_kAttackText;
}

void UT_TextTimer::SetReminingTime(uint64_t ulReminingTime, int32_t iParamLanguageID,
                                   Callback kTimeoutCallback, Callback kLuaCallbak) {
  // Ignored in server time mode or without a text widget; the callbacks are then dropped uncalled.
  if (m_bDefalutServerTime || !pro_AttackText()) return;
  m_ulReminingTime = ulReminingTime;
  m_iParamLanguageID = iParamLanguageID;
  m_kTimeoutCallback = std::move(kTimeoutCallback);
  m_kLuaCallbak = std::move(kLuaCallbak);
  m_fTimeStart = m_fTimeTickMark = Now();
  ShowReminingTime(ulReminingTime);
}

void UT_TextTimer::Reset() {
  m_ulReminingTime = 0;
  m_iParamLanguageID = 0;
  m_fTimeTickMark = -1;
  m_fTimeStart = 0;
  m_kTimeoutCallback = m_kLuaCallbak = nullptr;
  if (engine::Text* text = pro_AttackText()) text->SetContent("");
}

void UT_TextTimer::OnStarted() {
  if (!m_bDefalutServerTime) return;
  m_fTimeTickMark = Now();
  ShowServerTime();
}

void UT_TextTimer::OnStep() {
  if (m_fTimeTickMark < 0) return;
  const double now = Now();
  if (now < m_fTimeTickMark + m_fUpdateFrequency) return;
  m_fTimeTickMark = now;
  if (m_bDefalutServerTime) return ShowServerTime();
  // Fractions are cut off: 30.4 seconds into a countdown of 90, passed is 30 and the text shows 60
  // seconds, "01:00".
  const auto passed = static_cast<uint64_t>(now - m_fTimeStart);
  if (passed < m_ulReminingTime) return ShowReminingTime(m_ulReminingTime - passed);
  ShowReminingTime(0);
  // Stopped before the callbacks run, so that a countdown started by one of them isn't switched
  // off again. The copies keep both callbacks of the old countdown valid meanwhile.
  m_fTimeTickMark = -1;
  const Callback timeout = m_kTimeoutCallback, script = m_kLuaCallbak;  // either may start the next countdown
  timeout();
  script();
}

void UT_TextTimer::ShowReminingTime(uint64_t ulSeconds) {
  engine::Text* text = pro_AttackText();
  if (!text) return;
  const std::string time = UT_TimeManager::ParseTimeOffset(ulSeconds);
  text->SetContent(m_iParamLanguageID > 0 ? LC_DBHelper::GetString(m_iParamLanguageID, {time}) : time);
}

void UT_TextTimer::ShowServerTime() {
  if (engine::Text* text = pro_AttackText())
    text->SetContent("ServerTime:" + UT_TimeManager::ParseTimeToString(
                                         UT_TimeManager::Instance()->GetServerTime(), "yyyy.MM.dd HH:mm:ss"));
}

void Describe(engine::Class<UT_TextTimer>& type) {
  using T = UT_TextTimer;
  type.Base<engine::Behaviour>()
      .Scriptable()
      .Field<&T::m_bDefalutServerTime>()
      .Field<&T::m_fUpdateFrequency>()
      .Property<&T::pro_AttackText>()
      .Method<&T::SetReminingTime>()
      .Method<&T::Reset>();
}
