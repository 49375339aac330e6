/*
 * Registers the types of model animations with the engine: data, play settings, events, visible
 * components and the Rts types. Types named as Base stand before those that name them, as
 * RD_AnimationBase does before RD_Animation_AnimatorState.
 */
#include "render/animation/Classes.h"

#include "engine/core/Class.h"
#include "render/animation/RD_Animator.h"
#include "render/animation/RD_Rts_Animator.h"
#include "render/animation/RD_Visible_Animator.h"

void RegisterModelAnimationClasses() {
  engine::Register<RD_AnimationDataBase>();
  engine::Register<RD_AnimationData_1DCurve>();
  engine::Register<RD_AnimationPlayConfig>();
  engine::Register<RD_AnimationBase>();
  engine::Register<RD_Animation_Event_Base>();
  engine::Register<RD_Animation_Event_AttachGFX>();
  engine::Register<RD_Animation_Event_AttachAudio>();
  engine::Register<RD_Animation_AnimatorState>();
  engine::Register<RD_VisibleBase>();
  engine::Register<RD_Visible_Animator>();
  engine::Register<RD_Animator>();
  engine::Register<RD_Rts_FireEvent>();
  engine::Register<RD_Rts_Animation>();
  engine::Register<RD_Rts_Animator>();
}
