#pragma once

#include "engine/ai/BehaviourTree.h"

// The nodes of the vehicles' behaviour trees. Each fails when it lacks the vehicle or the target that it
// needs.

// One that deals with the enemy which the tree has chosen.
class BH_TargetTask : public engine::BehaviourNode {
 public:
  engine::Ref<engine::SharedObject> m_kTargetGameObject;

 protected:
  engine::SceneObject* _target() const { return m_kTargetGameObject ? m_kTargetGameObject->value : nullptr; }
};
void Describe(engine::Class<BH_TargetTask>& type);

// Any vehicle of the other side, by the tags "Unit_A_Vehicle" and "Unit_B_Vehicle".
class BH_Action_FindEnemyUnit : public BH_TargetTask {
 private:
  Status OnTick(engine::SceneObject& actor) override;
};
void Describe(engine::Class<BH_Action_FindEnemyUnit>& type);

class BH_Action_MoveToTarget : public BH_TargetTask {
 public:
  float m_fDistance = 0;  // at which it stops

 private:
  Status OnTick(engine::SceneObject& actor) override;
};
void Describe(engine::Class<BH_Action_MoveToTarget>& type);

// To a point before the target and off to its right. It is done whenever the vehicle stands.
class BH_Action_MoveAroundTarget : public BH_TargetTask {
 public:
  float m_fKeepMinDistance = 0, m_fKeepMaxDistance = 0;

 private:
  void OnStart(engine::SceneObject& actor) override;
  Status OnTick(engine::SceneObject& actor) override;

  engine::Vector3 m_kMoveLocation;
};
void Describe(engine::Class<BH_Action_MoveAroundTarget>& type);

// With the first weapon, again and again; it never succeeds.
class BH_Action_Attack : public BH_TargetTask {
 private:
  Status OnTick(engine::SceneObject& actor) override;
};
void Describe(engine::Class<BH_Action_Attack>& type);

class BH_Action_StopMove : public engine::BehaviourNode {
 private:
  Status OnTick(engine::SceneObject& actor) override;
};
void Describe(engine::Class<BH_Action_StopMove>& type);

// Whether three rays side by side reach the target.
class BH_Condition_ClearSight : public BH_TargetTask {
 public:
  uint32_t m_kRayCastLayerMask = 0;  // a bit for each layer that blocks the sight

 private:
  Status OnTick(engine::SceneObject& actor) override;
};
void Describe(engine::Class<BH_Condition_ClearSight>& type);

class BH_Condition_IsMoveStop : public engine::BehaviourNode {
 private:
  Status OnTick(engine::SceneObject& actor) override;
};
void Describe(engine::Class<BH_Condition_IsMoveStop>& type);
