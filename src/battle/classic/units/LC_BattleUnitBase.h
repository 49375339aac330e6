#pragma once

#include "battle/classic/groups/Commands.h"
#include "engine/core/Callback.h"
#include "engine/scene/Behaviour.h"

class BattleAgent;
class LC_BattleGroup;
class LC_BattleSkill_Base;
class Rts_MeshAnim;
enum class SpriteAnimation;
enum class SpriteColor;

// One model of a battle group. It moves, aims and dies as it is told; its group keeps count of the damage.
class LC_BattleUnitBase : public engine::Behaviour, public ICommand {
 public:
  using Action = engine::Callback<void()>;
  using Completion = engine::Callback<void(const std::string& clip)>;

  void Init(int32_t uid, int32_t unitID, int32_t unitNum, LC_BattleGroup* group);
  void Execute(CommandBase& command) override { command.OnExecute(Owner()); }
  engine::Ref<LC_BattleGroup> Group() const;
  SpriteColor UnitColor() const;

  // One whose object has become inactive is forgotten.
  LC_BattleUnitBase* Target();
  void SetTarget(LC_BattleUnitBase* target);
  void ResetTarget() { SetTarget(nullptr); }
  bool HasLivingTarget() { return Target() && !m_Target->IsDead(); }
  float DistanceWithTarget();  // along the ground; 0 without one
  // Once true, it stays so until the target changes.
  bool InFireRange();
  void SetInFireRange(bool inRange) { m_InFireRange = inRange; }
  // At this moment: planes leave the range again.
  bool PanelInFireRange();

  void MoveTo(const engine::Vector3& destination);
  void Stop();
  bool IsMoving() const { return m_IsMoving; }
  void PlayIdleAnimation(bool force);
  void PlayRunAnimation(bool force);

  // The action is the hit: it is called when the attack's clip begins, or at once where that can't play.
  LC_BattleSkill_Base* GetSkill(int32_t /*index*/) const { return nullptr; }  // models have none
  void ForceDoSkill(int32_t index, engine::Transform* aim, const engine::Vector3& location,
                    const Action& action, Completion complete);
  void ForceAttack(LC_BattleUnitBase* target, const Action& action);
  // Fires after a random delay of up to half the cooldown. False during the cooldown and without a living
  // target.
  bool Attack(LC_BattleUnitBase* target, Action action, Completion complete);
  bool IsCanAttack();
  // Whether one that has fired before is in range, or has waited for two cooldowns.
  bool IsForceAttack();

  bool IsDead() const { return dead; }
  void Dead();
  void ReUse();
  // Called once, when the model vanishes or is brought back.
  void AddEffectCallBack(Action action) { m_kHitEffect.push_back(std::move(action)); }
  void DoAllEffect();

  int32_t UID = 0;
  int32_t UnitID = 0;
  int32_t UnitNum = 0;
  double LastFireTime = 0;  // 0 until it has fired

 private:
  void OnStep() override;
  void _loop(SpriteAnimation animation, bool force);
  float _sinceLastFire() const;
  engine::Task _remove();

  engine::Ref<LC_BattleGroup> m_Group;
  engine::Ref<BattleAgent> m_Agent;  // planes have none
  engine::Ref<Rts_MeshAnim> m_Anim;
  engine::Ref<LC_BattleUnitBase> m_Target;
  bool dead = false;
  bool m_InFireRange = false;
  bool m_IsMoving = false;
  std::vector<Action> m_kHitEffect;
};
void Describe(engine::Class<LC_BattleUnitBase>& type);
