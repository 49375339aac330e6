#include "render/animation/RD_Visible_Animator.h"

#include "engine/animation/Animator.h"
#include "engine/scene/SceneObject.h"

void RD_Visible_Animator::PlayAnimation(AnimationName eAnimation, bool bForce) {
  if (eAnimation == m_eAnimation && !bForce) return;
  m_eAnimation = eAnimation;
  const std::string state = eAnimation == AnimationName::Building_Work ? "Building_Work" : "Building_Idle";
  if (const engine::Ref<engine::Animator> animator = Get<engine::Animator>(); animator->HasState(state))
    animator->Play(state);
}
