/*
 * Prepares figures that move through an animator below them, and separately lets a curve drive an
 * animator's speed. InitRtsData gathers the unit's name, skill, animator and effect node into the
 * fields of the figure.
 */
#include "render/units/Rts_Animator.h"

#include "config/LC_DBManager.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "render/animation/RD_Visible_Animator.h"
#include "render/units/LC_Unit_EffectNode.h"
#include "render/units/Rts_SkillData.h"

void Rts_Animator::InitRtsData(int32_t unitID, SpriteColor color, SpriteAnimation anim, int32_t unit_angle,
                               float scale, float height, bool realTimeShadow) {
  Rts_AnimationBase::InitRtsData(unitID, color, anim, unit_angle, scale, height, realTimeShadow);
  const auto* unit = LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(unitID);
  if (!unit) return;
  m_iUnitID = unitID;
  m_kResName = unit->HighBattleResName;
  // Looked up by the name stored just above. It is null as long as no skill data has been set.
  m_kRtsSkill = m_kSkillData() ? m_kSkillData()->GetSkill(m_kResName) : nullptr;
  GetTransform().SetLocalScale(engine::Vector3::One() * scale);
  m_kAnimator = Owner()->GetBelow<RD_Visible_Animator>(true);
  if (m_kAnimator) m_kAnimator->Init();
  m_kEffectNode = Owner()->GetBelow<LC_Unit_EffectNode>(true);
}

// The time runs on from the first step and isn't reset here, so the curve is read past its last
// key too. Without an animator only the time advances.
void Rts_AnimatorSpeedCurve::OnStep() {
  time += engine::Clock::Delta();
  if (animator) animator->SetSpeed(curve.At(time));
}

void Describe(engine::Class<Rts_Animator>& type) {
  type.Base<Rts_AnimationBase>();
}

void Describe(engine::Class<Rts_AnimatorSpeedCurve>& type) {
  type.Base<engine::Behaviour>().Field<&Rts_AnimatorSpeedCurve::curve>();
}
