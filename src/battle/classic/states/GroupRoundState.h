#pragma once

#include "battle/classic/states/GroupState.h"
#include "battle/classic/units/LC_BattleUnitBase.h"

// One round of fire. Its damage is handed out in shares, one to each attack, and lands when the shot does,
// also if a new round has begun by then.
class GroupRoundState : public GroupState {
 public:
  // Begins a round. Without a target there is nothing to deal.
  void SetTarget(LC_BattleGroup* kMyGroup, LC_BattleGroup* kTarget, int32_t kDamage);
  // For when the hits under way were dropped.
  virtual void Cancel();
  bool IsAttackFinish() const { return m_Rest == 0 && m_InFlight == 0; }

 protected:
  // Divides the round's damage among a random number of shooters, and gives that number.
  int32_t _divideDamage(float firePercentage);
  // Deals what is left when either group has no models, and turns from a beaten target to the next one.
  void _settleBeaten();
  void _end() override;  // the models let go of their targets
  // Gives it a new target if it has no living one.
  void _retarget(LC_BattleUnitBase& model) const;
  void _attack(LC_BattleUnitBase& model, LC_BattleUnitBase::Completion complete = {});
  void _dealAtOnce(LC_BattleUnitBase* target, int32_t damage);
  void _dealRest() { _dealAtOnce(m_TargetGroup->RandomTarget(), m_Rest); }
  int32_t _share() const { return std::min(m_Rest, m_perDamage); }
  StateProcessResult _result() const { return m_Rest > 0 ? PROCESS_HOLD : PROCESS_CANFINISH; }

  engine::Ref<LC_BattleGroup> m_TargetGroup;

 private:
  virtual void _chooseShooters() = 0;

  int32_t m_Rest = 0;      // to be handed out
  int64_t m_InFlight = 0;  // handed out, but not landed yet; that of former rounds, too
  int32_t m_perDamage = 0;
};
