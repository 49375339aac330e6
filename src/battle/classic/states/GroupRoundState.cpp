#include "battle/classic/states/GroupRoundState.h"

#include "battle/classic/scenes/ClassicBattleScene.h"

void GroupRoundState::SetTarget(LC_BattleGroup* kMyGroup, LC_BattleGroup* kTarget, int32_t kDamage) {
  m_MyGroup = kMyGroup;
  m_TargetGroup = kTarget;
  m_Rest = kTarget ? std::max(kDamage, 0) : 0;
  m_perDamage = 0;
  _chooseShooters();
}

void GroupRoundState::Cancel() {
  m_InFlight = 0;
  SetTarget(m_MyGroup, nullptr, 0);
}

void GroupRoundState::_end() {
  for (const auto& model : m_MyGroup->mModelList) model->ResetTarget();
}

int32_t GroupRoundState::_divideDamage(float firePercentage) {
  const int32_t shooters = std::min(m_MyGroup->RandomShooterCount(firePercentage), m_Rest);
  if (shooters == 0) return 0;
  const float share = std::ceil(static_cast<float>(m_Rest) / static_cast<float>(shooters));
  m_perDamage = static_cast<int32_t>(std::min<double>(share, m_Rest));
  return shooters;
}

void GroupRoundState::_settleBeaten() {
  if (!m_TargetGroup) return;
  if (m_MyGroup->mModelList.empty()) return _dealRest();
  if (!m_TargetGroup->mModelList.empty()) return;
  _dealRest();
  const engine::Ref<ClassicBattleScene> battle = ClassicBattleScene::Shown();
  m_TargetGroup = battle ? battle->GetTargetInOrder(m_MyGroup, m_MyGroup->IsDefense) : nullptr;
}

void GroupRoundState::_retarget(LC_BattleUnitBase& model) const {
  if (!model.HasLivingTarget()) model.SetTarget(m_TargetGroup->RandomTarget());
}

void GroupRoundState::_attack(LC_BattleUnitBase& model, LC_BattleUnitBase::Completion complete) {
  const int32_t damage = _share();
  const engine::Ref<LC_BattleUnitBase> target = model.Target();
  const auto hit = [this, group = m_TargetGroup, target, damage] {
    m_InFlight -= damage;
    if (group) group->OnHit(target, damage);
  };
  if (!model.Attack(target, {m_MyGroup->mStateMachine, hit}, std::move(complete))) return;
  m_Rest -= damage;
  m_InFlight += damage;
}

void GroupRoundState::_dealAtOnce(LC_BattleUnitBase* target, int32_t damage) {
  m_Rest -= damage;
  m_TargetGroup->OnHit(target, damage);
}
