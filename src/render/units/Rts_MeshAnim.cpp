/*
 * Turns a unit id and an animation value into clip names and plays them on the baked-clip player
 * found below the owner. Both init methods go through _setUnit, which must succeed before the
 * unit's clips have names. Requests end up in Play, to which PlayForce adds a restart and the
 * caller's action. The player is optional: without one nothing is played, and the action isn't
 * called either.
 */
#include "render/units/Rts_MeshAnim.h"

#include "app/pools/UT_PrefabPoolManager.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "render/units/LC_Unit_EffectNode.h"
#include "render/units/RD_SpriteManager.h"

// An unknown id gives false before this method writes a field, so the former unit's names and
// player stay.
bool Rts_MeshAnim::_setUnit(int32_t unitID) {
  const auto* unit = LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(unitID);
  if (!unit) return false;
  m_iUnitID = unitID;
  m_kResName = unit->HighBattleResName;
  // SpriteAnimation's values serve as indices here and in Play. A unit "tank" gets "tank_run" in
  // the slot of run.
  for (int32_t i = 0; i < AnimationNum; ++i)
    AnimationName[i] =
        engine::Concat(m_kResName, "_", RD_SpriteManager::GetAnimationName(SpriteAnimation(i)));
  m_kPlayer = Owner()->GetBelow<engine::BakedClipPlayer>(true);
  m_kEffectNode = Owner()->GetBelow<LC_Unit_EffectNode>(true);
  return true;
}

void Rts_MeshAnim::Init(int32_t unitID, SpriteColor, SpriteAnimation, int32_t, float scale, float) {
  if (!_setUnit(unitID)) return;
  GetTransform().SetLocalScale(engine::Vector3::One() * scale);
  PlayForce(0, SpriteAnimation::idle, WrapMode::Loop);
}

void Rts_MeshAnim::InitRtsData(int32_t unitID, SpriteColor color, SpriteAnimation anim, int32_t unit_angle,
                               float scale, float height, bool realTimeShadow) {
  Rts_AnimationBase::InitRtsData(unitID, color, anim, unit_angle, scale, height, realTimeShadow);
  if (!_setUnit(unitID)) return;
  if (m_kPlayer) m_kPlayer->SetEventReceiver(Owner());
  PlayForce(0, anim, WrapMode::Loop);
}

void Rts_MeshAnim::Play(int32_t, SpriteAnimation anim, WrapMode mode, float) {
  const auto index = static_cast<size_t>(anim);
  // An index past the last name falls back to entry 0; a negative value turns into a huge size_t
  // and ends there too.
  if (m_kPlayer) m_kPlayer->Play(AnimationName[index < AnimationName.size() ? index : 0], true, mode);
}

void Rts_MeshAnim::PlayForce(int32_t angle, SpriteAnimation anim, WrapMode mode,
                             const engine::Callback<void()>& action) {
  if (!m_kPlayer) return;
  Play(angle, anim, mode);
  // Has to follow Play, so that it acts on the clip just chosen.
  m_kPlayer->Restart();
  action();
}

void Rts_MeshAnim::PlayForceWithCompleteAction(int32_t angle, SpriteAnimation anim, WrapMode mode,
                                               const engine::Callback<void()>& action,
                                               engine::Callback<void(const std::string&)> complete) {
  PlayForce(angle, anim, mode, action);
  // Set after the action has run, so it replaces a callback that the action may have set.
  if (m_kPlayer) m_kPlayer->SetFinished(std::move(complete));
}

void Rts_MeshAnim::RemoveFromScene() {
  if (!IsAlive()) return;
  if (m_kPlayer) m_kPlayer->SetFinished({});  // its next owner's clips are nothing to the last one
  UT_PrefabPoolManager::Instance()->Dealloc(UT_PrefabPoolManager::PrefabType::PT_ART_CHARACTER_ARMS, Owner());
}

void Describe(engine::Class<Rts_MeshAnim>& type) {
  type.Base<Rts_AnimationBase>();
}
