#pragma once

#include "battle/classic/states/GroupRoundState.h"

// Planes have no agents: tweens move the group's object, and the models ride along in their formation.

class GroupStatePlane_Idle : public GroupState {
 public:
  void Init() override { m_iStateType = BattleGroup_State_Plane_Idle; }
  // Lets it drift a short way.
  void MoveGroup(LC_BattleGroup* kGroup);

  engine::Vector3 kTargetPos;
};

// Ends when the group has arrived.
class GroupStatePlane_Fly : public GroupState {
 public:
  void Init() override { m_iStateType = BattleGroup_State_Plane_Fly; }

  engine::Vector3 targetPosition;

 private:
  void _start() override;
  StateProcessResult _process() override;
};

// The group flies to its target and then loop after loop past it. Every model fires whenever it can.
class GroupStatePlane_Battle : public GroupRoundState {
 public:
  void Init() override { m_iStateType = BattleGroup_State_Plane_Battle; }
  void Cancel() override;
  void Pause(bool paused);  // any flight of the group

 private:
  void _chooseShooters() override;
  void _start() override;
  StateProcessResult _process() override;
  void _end() override;

  void MoveGroupTo();
  bool _isTooFar() const;
  void _updateMove();
  void _headFor(const engine::Vector3& waypoint);
  void _shoot(LC_BattleUnitBase& model);

  std::optional<engine::Vector3> m_LastTargetPos;  // the next waypoint, while a loop is flown
};
