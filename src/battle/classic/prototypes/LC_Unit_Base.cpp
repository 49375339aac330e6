/*
 * Passes orders on to the components that the vehicle's object has: movement to the Steering,
 * thinking to the BehaviourTree, gestures to the Animator. Where one is absent, its order has no
 * effect. OnStep runs UpdateAnimation, which reads back from the Steering how the vehicle moves.
 * Init has to come before the first hit, since OnHit reports with the type and side stored there.
 */
#include "battle/classic/prototypes/LC_Unit_Base.h"

#include "app/scenes/LC_SceneManager.h"
#include "battle/classic/prototypes/LC_Scene_Fight.h"
#include "battle/classic/prototypes/Weapons.h"
#include "engine/ai/BehaviourTree.h"
#include "engine/ai/Steering.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Resources.h"
#include "engine/core/Class.h"

using engine::Animator;
using engine::Steering;

void LC_Unit_Base::Init(int32_t unitTypeID, int32_t factionIndex) {
  m_iUnitTypeID = unitTypeID;
  m_iFactionIndex = factionIndex;
}

void LC_Unit_Base::SetUnitUIVisible(bool visible) {
  m_kUINode->SetActive(visible);
}

void LC_Unit_Base::MoveTo(const engine::Vector3& position) {
  if (const auto steering = Get<Steering>()) steering->MoveTo(position);
}

void LC_Unit_Base::StopMove() {
  if (const auto steering = Get<Steering>()) steering->Stop();
}

void LC_Unit_Base::UpdateAnimation() {
  const auto steering = Get<Steering>();
  const auto animator = Get<Animator>();
  // Speed is a switch and not the velocity: at 0.2 or less the vehicle counts as standing, so
  // slight drifting doesn't start the driving clip.
  if (steering && animator) animator->SetNumber("Speed", steering->Velocity().Length() > 0.2f ? 1 : 0);
}

void LC_Unit_Base::EnablePathingFinding(bool enable) {
  Owner()->Send(enable ? "EnableMovementOrders" : "DisableMovementOrders");
}

void LC_Unit_Base::EnablePathingAvoid(bool enable) {
  if (const auto avoidance = Get<engine::SteeringAvoidance>()) avoidance->SetEnabled(enable);
}

void LC_Unit_Base::EnableAI(bool enable) {
  if (const auto tree = Get<engine::BehaviourTree>()) tree->SetEnabled(enable);
}

SK_Base* LC_Unit_Base::GetSkill(int32_t index) const {
  // The signed size keeps the comparison with index signed. A slot within range can still hold
  // null, which DoSkill treats like a missing weapon.
  return index >= 0 && index < std::ssize(m_kSkills) ? m_kSkills[index].Get() : nullptr;
}

void LC_Unit_Base::DoSkill(int32_t index, engine::Transform* target, const engine::Vector3& position) {
  SK_Base* skill = GetSkill(index);
  if (!skill) return;
  skill->Fire(0, target, position);
  Fire();
}

void LC_Unit_Base::Fire() {
  if (const auto animator = Get<Animator>()) animator->SetTrigger("Fire");
}

void LC_Unit_Base::OnHit() {
  const auto scenes = LC_SceneManager::Instance();
  if (scenes->GetCurrentShowSceneType() != SceneType::ST_FIGHT_SAND) return;
  // Other scenes share this scene type, so the cast picks out the one that counts hits; in the
  // others the hit goes unreported.
  if (auto* fight = dynamic_cast<LC_Scene_Fight*>(scenes->GetScene(SceneType::ST_FIGHT_SAND).Get()))
    fight->NotifyUnitBeHit(m_iUnitTypeID, m_iFactionIndex);
}

void LC_Unit_Base::Dead() {
  // The vehicle's object stays; this only sets the flag and puts a copy of the explosion at its
  // place.
  if (const auto animator = Get<Animator>()) animator->SetFlag("Die", true);
  if (const auto blast = engine::Resources::Load<engine::SceneObject>("Gfx/Gfx_Explosive"))
    engine::SceneObject::Copy(*blast).GetTransform().SetPosition(GetTransform().Position());
}

void Describe(engine::Class<LC_Unit_Base>& type) {
  using T = LC_Unit_Base;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kUINode>()
      .Field<&T::m_kSkills>()
      .Method<&T::OnFire>()
      .Method<&T::OnHit>();
}

void Describe(engine::Class<LC_UnitRallyPoint>& type) {
  type.Base<engine::Component>();
}
