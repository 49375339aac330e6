#include "app/time/UT_Timer.h"

#include "app/time/UT_TimeManager.h"

void UT_Timer::Init(float fExpireTime) {
  m_fExpireTime = fExpireTime;
  m_fLastExpireTime = UT_TimeManager::Instance()->GetProcessTime();
}

bool UT_Timer::IsExpire() {
  const double now = UT_TimeManager::Instance()->GetProcessTime();
  if (now < m_fLastExpireTime + m_fExpireTime) return false;
  m_fLastExpireTime = now;
  return true;
}
