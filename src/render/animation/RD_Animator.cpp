/*
 * Once more than five seconds have passed, draws a number that sets the animator's "Speed" and its
 * four action flags; the clock starts in OnStarted.
 */
#include "render/animation/RD_Animator.h"

#include "app/time/UT_TimeManager.h"
#include "engine/core/Class.h"
#include "engine/core/Random.h"

void RD_Animator::OnStarted() {
  if (!m_kAnimator) m_kAnimator = Get<engine::Animator>();
  m_fLastActionTime = UT_TimeManager::Instance()->GetProcessTime();
}

void RD_Animator::OnStep() {
  constexpr float interval = 5;
  constexpr const char* actions[] = {"Attack", "Show", "Die", "Run"};
  const double now = UT_TimeManager::Instance()->GetProcessTime();
  if (now <= m_fLastActionTime + interval) return;
  m_fLastActionTime = now;

  const int choice = engine::Random::Range(0, 5);  // 0: it stands still
  m_kAnimator->SetNumber("Speed", choice == 0 ? 0 : 1);
  // Each flag is written, so the last action is cleared: choice 2 sets "Show" and turns the other
  // three off.
  for (int i = 0; i < std::ssize(actions); ++i) m_kAnimator->SetFlag(actions[i], choice == i + 1);
}

void Describe(engine::Class<RD_Animator>& type) {
  type.Base<engine::Behaviour>().Field<&RD_Animator::m_kAnimator>();
}
