#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/SceneObject.h"

class SK_Base;

// A vehicle of an early real-time battle. It makes use of a Steering, a SteeringAvoidance, a BehaviourTree
// and an Animator on its object, as far as it has them.
class LC_Unit_Base : public engine::Behaviour {
 public:
  void Init(int32_t unitTypeID, int32_t factionIndex);
  virtual void SetUnitUIVisible(bool visible);

  virtual void MoveTo(const engine::Vector3& position);
  virtual void StopMove();
  virtual bool IsStop() const { return false; }
  virtual void UpdateAnimation();
  virtual void EnablePathingFinding(bool enable);
  virtual void EnablePathingAvoid(bool enable);
  virtual void EnableAI(bool enable);

  virtual void AnimTo(const engine::Vector3& /*position*/) {}  // aims there
  virtual SK_Base* GetSkill(int32_t index) const;              // null when it has no such weapon
  virtual void DoSkill(int32_t index, engine::Transform* target, const engine::Vector3& position);
  virtual void Fire();  // the animation
  virtual void OnFire() {}
  void OnHit();  // a beam's message
  virtual void Dead();

  engine::Ref<engine::SceneObject> m_kUINode;
  std::vector<engine::Ref<SK_Base>> m_kSkills;

 private:
  void OnStep() override { UpdateAnimation(); }

  int32_t m_iUnitTypeID = 0, m_iFactionIndex = 0;
};
void Describe(engine::Class<LC_Unit_Base>& type);

// Marks where units gather.
class LC_UnitRallyPoint : public engine::Component {};
void Describe(engine::Class<LC_UnitRallyPoint>& type);
