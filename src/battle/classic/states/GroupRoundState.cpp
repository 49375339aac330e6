#include "battle/classic/states/GroupRoundState.h"

#include "battle/classic/scenes/ClassicBattleScene.h"

void GroupRoundState::SetTarget(LC_BattleGroup* kMyGroup, LC_BattleGroup* kTarget, int32_t kDamage) {
  m_MyGroup = kMyGroup;
  m_TargetGroup = kTarget;
  m_RoundTotalDamage = kTarget ? std::max(kDamage, 0) : 0;
  m_RealFiredDamage = m_FiredDamage = m_perDamage = 0;
  _chooseShooters();
}

int32_t GroupRoundState::_divideDamage(float firePercentage) {
  const int32_t shooters = std::min(m_MyGroup->RandomShooterCount(firePercentage), m_RoundTotalDamage);
  if (shooters == 0) return 0;
  const float share = std::ceil(static_cast<float>(m_RoundTotalDamage) / static_cast<float>(shooters));
  m_perDamage = static_cast<int32_t>(std::min<double>(share, m_RoundTotalDamage));
  return shooters;
}

void GroupRoundState::_settleBeaten() {
  if (!m_TargetGroup) return;
  if (m_MyGroup->mModelList.empty()) return _dealAtOnce(m_TargetGroup->RandomTarget(), _rest());
  if (!m_TargetGroup->mModelList.empty()) return;
  _dealAtOnce(nullptr, _rest());
  const engine::Ref<ClassicBattleScene> battle = ClassicBattleScene::Shown();
  m_TargetGroup = battle ? battle->GetTargetInOrder(m_MyGroup, m_MyGroup->IsDefense) : nullptr;
}

void GroupRoundState::_retarget(LC_BattleUnitBase& model) const {
  if (!model.HasLivingTarget()) model.SetTarget(m_TargetGroup->RandomTarget());
}

void GroupRoundState::_attack(LC_BattleUnitBase& model, LC_BattleUnitBase::Completion complete) {
  const int32_t damage = _share();
  const engine::Ref<LC_BattleUnitBase> target = model.Target();
  const auto hit = [this, target, damage] {
    if (m_TargetGroup) m_TargetGroup->OnHit(target, damage);
    m_RealFiredDamage += damage;
  };
  if (model.Attack(target, {m_MyGroup->mStateMachine, hit}, std::move(complete))) m_FiredDamage += damage;
}

void GroupRoundState::_dealAtOnce(LC_BattleUnitBase* target, int32_t damage) {
  m_FiredDamage += damage;
  m_RealFiredDamage += damage;
  m_TargetGroup->OnHit(target, damage);
}
