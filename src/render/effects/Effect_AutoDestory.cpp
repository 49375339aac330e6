#include "render/effects/Effect_AutoDestory.h"

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"

void Effect_AutoDestory::OnStarted() {
  m_fStartTime = engine::Clock::Now();
}

void Effect_AutoDestory::OnStep() {
  if (engine::Clock::Now() > m_fStartTime + m_fLifeTime) engine::Destroy(Owner());
}

void Describe(engine::Class<Effect_AutoDestory>& type) {
  type.Base<engine::Behaviour>().Field<&Effect_AutoDestory::m_fLifeTime>();
}
