#include "battle/classic/states/GroundStates.h"

#include "battle/classic/scenes/ClassicBattleScene.h"
#include "engine/core/Clock.h"

// After so many seconds of a round its shooters fire from wherever they are: others may stand in their way.
constexpr float patience = 10;

static void WalkToTarget(LC_BattleUnitBase& model) {
  if (const LC_BattleUnitBase* target = model.Target()) model.MoveTo(target->GetTransform().Position());
}

void GroupStateIdle::_start() {
  for (const auto& model : m_MyGroup->mModelList) model->Stop();
}

void GroupStateMove::_start() {
  for (const auto& model : m_MyGroup->mModelList) model->MoveTo(targetPosition);
}

void GroupStateBattle::_chooseShooters() {
  AttackList.clear();
  RandomModelList.clear();
  m_Waited = 0;
  if (!m_TargetGroup) return;
  if (m_MyGroup->mModelList.empty()) return _dealRest();
  const engine::Ref<ClassicBattleScene> battle = ClassicBattleScene::Shown();
  AttackList =
      UT_Helper::PickRandomInList(m_MyGroup->mModelList, _divideDamage(battle ? battle->FirePercentage : 0));
  for (const auto& model : m_MyGroup->mModelList) {
    model->SetInFireRange(false);
    if (!std::ranges::count(AttackList, model)) RandomModelList.push_back(model);
  }
}

void GroupStateBattle::_start() {
  if (!m_TargetGroup) return;
  for (const auto& model : m_MyGroup->mModelList) _follow(*model);
}

SM_State_Base::StateProcessResult GroupStateBattle::_process() {
  _settleBeaten();
  if (!m_TargetGroup) {
    for (const auto& model : m_MyGroup->mModelList)
      if (model->IsMoving()) model->Stop();  // or it would run on the spot
    return PROCESS_CANFINISH;
  }
  for (const auto& model : RandomModelList)
    if (model) _follow(*model);
  m_Waited += engine::Clock::Delta();
  // By index: a hit reaches the battle screen's script, which may end the round.
  for (size_t i = 0; m_TargetGroup && i < AttackList.size(); ++i)
    if (AttackList[i]) _shoot(*AttackList[i]);
  return _result();
}

void GroupStateBattle::_follow(LC_BattleUnitBase& model) const {
  _retarget(model);
  if (!model.HasLivingTarget())
    model.Stop();
  else if (!model.InFireRange())
    WalkToTarget(model);
}

void GroupStateBattle::_shoot(LC_BattleUnitBase& model) {
  _retarget(model);
  if (model.IsDead()) return _dealAtOnce(model.Target(), _share());
  if (!model.InFireRange() && !model.IsForceAttack() && m_Waited < patience) return WalkToTarget(model);
  if (model.IsCanAttack() || model.IsForceAttack()) _attack(model);
}
