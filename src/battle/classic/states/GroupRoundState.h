#pragma once

#include "battle/classic/states/GroupState.h"
#include "battle/classic/units/LC_BattleUnitBase.h"

// One round of fire. Its damage is handed out in shares, one to each attack, and lands when the shot does.
class GroupRoundState : public GroupState {
 public:
  // Begins a round. Without a target there is nothing to deal.
  void SetTarget(LC_BattleGroup* kMyGroup, LC_BattleGroup* kTarget, int32_t kDamage);
  virtual void Cancel() { SetTarget(m_MyGroup, nullptr, 0); }
  bool IsAttackFinish() const { return m_RealFiredDamage >= m_RoundTotalDamage; }

 protected:
  // Divides the round's damage among a random number of shooters, and gives that number.
  int32_t _divideDamage(float firePercentage);
  // Deals what is left when either group has no models, and turns from a beaten target to the next one.
  void _settleBeaten();
  // Gives it a new target if it has no living one.
  void _retarget(LC_BattleUnitBase& model) const;
  void _attack(LC_BattleUnitBase& model, LC_BattleUnitBase::Completion complete = {});
  void _dealAtOnce(LC_BattleUnitBase* target, int32_t damage);
  int32_t _rest() const { return m_RoundTotalDamage - m_FiredDamage; }
  int32_t _share() const { return std::min(_rest(), m_perDamage); }
  StateProcessResult _result() const { return _rest() > 0 ? PROCESS_HOLD : PROCESS_CANFINISH; }

  engine::Ref<LC_BattleGroup> m_TargetGroup;

 private:
  virtual void _chooseShooters() = 0;

  int32_t m_RoundTotalDamage = 0;
  int32_t m_FiredDamage = 0;      // handed out
  int64_t m_RealFiredDamage = 0;  // landed
  int32_t m_perDamage = 0;
};
