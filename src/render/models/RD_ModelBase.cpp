#include "render/models/RD_ModelBase.h"

#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"

RD_ModelBase::AnimationName RD_ModelBase::GetResponseAnimationName(ResponseAnimationType eType) const {
  switch (eType) {
    case ResponseAnimationType::RAT_HEAD:
      return AnimationName::Hero_Head;
    case ResponseAnimationType::RAT_CHEST:
      return AnimationName::Hero_Chest;
    case ResponseAnimationType::RAT_LEFT_FOREARM:
      return AnimationName::Hero_LeftHand;
    case ResponseAnimationType::RAT_RIGHT_FOREARM:
      return AnimationName::Hero_RightHand;
    case ResponseAnimationType::RAT_TUMMY:
      return AnimationName::Hero_Stomach;
    default:
      return AnimationName::None;
  }
}

float RD_ModelBase::GetAnimationPhase() const {
  const auto animator = Owner()->GetBelow<engine::Animator>();
  return animator ? animator->Time() : 0;
}

void RD_ModelBase::PlayAnimation(AnimationName eType, bool bForce) {
  if (const auto animator = Owner()->GetBelow<RD_Visible_Animator>()) animator->PlayAnimation(eType, bForce);
}

void Describe(engine::Class<RD_ModelBase>& type) {
  type.Base<engine::Behaviour>();
}
