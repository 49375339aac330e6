#include "render/animation/RD_Visible_Animator.h"

#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"

// Of the model's animator.
static const char* StateOf(RD_Visible_Animator::AnimationName eAnimation) {
  using enum RD_Visible_Animator::AnimationName;
  switch (eAnimation) {
    case Building_Work:
      return "Building_Work";
    case Hero_Head:
      return "Hero_Head";
    case Hero_LeftHand:
      return "Hero_LeftHand";
    case Hero_RightHand:
      return "Hero_RightHand";
    case Hero_Chest:
      return "Hero_Chest";
    case Hero_Stomach:
      return "Hero_Stomach";
    default:
      return "Building_Idle";
  }
}

void RD_Visible_Animator::PlayAnimation(AnimationName eAnimation, bool bForce) {
  if (eAnimation == m_eAnimation && !bForce) return;
  m_eAnimation = eAnimation;
  const std::string state = StateOf(eAnimation);
  if (const engine::Ref<engine::Animator> animator = Get<engine::Animator>(); animator->HasState(state))
    animator->Play(state);
}

void Describe(engine::Class<RD_Visible_Animator>& type) {
  using T = RD_Visible_Animator;
  type.Base<engine::Behaviour>().Scriptable().Method<&T::Init>().Method<&T::PlayAnimation>();
}
