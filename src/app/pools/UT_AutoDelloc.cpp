#include "app/pools/UT_AutoDelloc.h"

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"

void UT_AutoDelloc::OnAlloc() {
  m_fAllocTime = engine::Clock::Now();
}

void UT_AutoDelloc::OnStep() {
  if (engine::Clock::Now() >= m_fAllocTime + m_fLifeTime) OnDelloc();
}

void UT_AutoDelloc::OnDelloc() {
  engine::Destroy(Owner());
}

void Describe(engine::Class<UT_AutoDelloc>& type) {
  using T = UT_AutoDelloc;
  type.Base<engine::Behaviour>().Field<&T::m_fLifeTime>().Method<&T::OnAlloc>().Method<&T::OnDelloc>();
}
