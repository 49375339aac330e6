#pragma once

#include "battle/classic/states/GroupRoundState.h"

class GroupStateIdle : public GroupState {
 public:
  void Init() override { m_iStateType = BattleGroup_State_Idle; }

 private:
  void _start() override;
};

// All models head for the same point; their agents keep them apart.
class GroupStateMove : public GroupState {
 public:
  void Init() override { m_iStateType = BattleGroup_State_Move; }

  engine::Vector3 targetPosition;

 private:
  void _start() override;
};

// All models close in on the target group, and some of them fire.
class GroupStateBattle : public GroupRoundState {
 public:
  void Init() override { m_iStateType = BattleGroup_State_Battle; }

 private:
  void _chooseShooters() override;
  void _start() override;
  StateProcessResult _process() override;
  void _follow(LC_BattleUnitBase& model) const;
  void _shoot(LC_BattleUnitBase& model);

  LC_BattleGroup::Models AttackList;       // those that fire
  LC_BattleGroup::Models RandomModelList;  // the others
  float m_Waited = 0;                      // seconds of this round
};
