#pragma once

#include "app/SM_Machine_Base.h"

class GroupRoundState;
class LC_BattleGroup;

enum BattleGroupAIStateType : int32_t {
  BattleGroup_State_None = 0,
  BattleGroup_State_Idle = 100,
  BattleGroup_State_Move = 101,
  BattleGroup_State_Battle = 102,
  BattleGroup_State_Plane_Fly = 103,
  BattleGroup_State_Plane_Battle = 104,
  BattleGroup_State_Plane_Idle = 105
};

// What a group on the ground does as a body: it stands, marches or fights. The last order counts. A march
// waits for the end of a round of fire.
class SM_Machine_BattleGroup : public SM_Machine_Base {
 public:
  LC_BattleGroup& Host() const;
  void SetHost(LC_BattleGroup* host);  // before InitStateMachine

  void InitStateMachine() override;
  void ReUse() override;
  virtual void SetMovePosition(const engine::Vector3& position);
  void Attack(LC_BattleGroup* group, int32_t damage);
  bool IsAttackFinish() const;
  void CancelRound();
  virtual void Pause(bool /*paused*/) {}

 protected:
  template <class State>
  void _addState();
  virtual GroupRoundState& _round() const;
  void _order(int32_t state);

 private:
  engine::Ref<LC_BattleGroup> m_Host;
};
void Describe(engine::Class<SM_Machine_BattleGroup>& type);

// The same for planes, whose whole group flies.
class SM_Machine_BattleGroup_Plane : public SM_Machine_BattleGroup {
 public:
  void InitStateMachine() override;
  void ReUse() override;
  void SetMovePosition(const engine::Vector3& position) override;
  void Pause(bool paused) override;

 private:
  GroupRoundState& _round() const override;
};
void Describe(engine::Class<SM_Machine_BattleGroup_Plane>& type);
