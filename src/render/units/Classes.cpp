#include "render/units/Classes.h"

#include "engine/core/Class.h"
#include "render/units/LC_Unit_EffectNode.h"
#include "render/units/RD_ModelHero.h"
#include "render/units/RD_ModelUnit.h"
#include "render/units/RD_Sprite.h"
#include "render/units/RD_SpriteAnimationManager.h"
#include "render/units/RD_SpriteRender.h"
#include "render/units/RD_SpriteRenderManager.h"
#include "render/units/Rts_Animator.h"
#include "render/units/Rts_Effects.h"
#include "render/units/Rts_MeshAnim.h"
#include "render/units/Rts_SkillData.h"

void RegisterUnitsClasses() {
  engine::Register<RD_ModelBase>();
  engine::Register<RD_ModelHero>();
  engine::Register<RD_ModelUnit>();
  engine::Register<LC_Unit_EffectNode>();
  engine::Register<Rts_AnimationBase>();
  engine::Register<Rts_MeshAnim>();
  engine::Register<Rts_Animator>();
  engine::Register<Rts_AnimatorSpeedCurve>();
  engine::Register<Rts_EffectBase>();
  engine::Register<Rts_Laser>();
  engine::Register<Rts_Trail>();
  engine::Register<RtsSkill>();
  engine::Register<Rts_SkillData>();
  engine::Register<RD_Sprite>();
  engine::Register<RD_SpriteAnimationManager>();
  engine::Register<RD_SpriteRender>();
  engine::Register<RD_SpriteRenderManager>();
}
