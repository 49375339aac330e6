#include "battle/classic/groups/GroupPanels.h"
#include "battle/classic/groups/LC_BattleGroup.h"
#include "battle/classic/rules/LC_BattleHelper.h"
#include "battle/classic/scenes/LC_RTSBattleManager.h"
#include "battle/classic/states/SM_Machine_BattleGroup.h"
#include "battle/classic/units/LC_BattleUnitBase.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"

using engine::Concat;
using engine::Log;
using engine::Random;
using engine::Ref;

bool LC_BattleGroup::IsAttackFinish() const {
  return mStateMachine->IsAttackFinish();
}

LC_BattleUnitBase* LC_BattleGroup::RandomTarget() const {
  if (mModelList.empty()) return nullptr;
  return mModelList[Random::Range(0, static_cast<int>(mModelList.size()))];
}

int32_t LC_BattleGroup::RandomShooterCount(float fraction) const {
  const auto bound = static_cast<int>(engine::Clamp01(fraction) * static_cast<float>(mModelList.size()));
  return Random::Range(1, std::max(1, bound));
}

int64_t LC_BattleGroup::_takeDamage(int32_t damage) {
  const int64_t lost = std::min<int64_t>(damage, iCurrentUnitNum);
  iCurrentUnitNum -= lost;
  iCurDamageUnit += lost;
  _updatePanels();
  if (const auto battle = LC_RTSBattleManager::IfShown())
    battle->UpdateUIBarHP(UnitColor, static_cast<int32_t>(-lost));
  return lost;
}

// The last one falls only with the last troops, or nobody could hit those.
void LC_BattleGroup::_loseModel(LC_BattleUnitBase& model) const {
  if (std::ssize(mModelList) - std::ssize(mDyingList) > 1) model.Dead();
}

void LC_BattleGroup::OnHit(LC_BattleUnitBase* target, int32_t damage) {
  const int64_t lost = _takeDamage(damage);
  const bool killsOne = lost > 0 && iCurDamageUnit >= iPerDamageUnit;
  if (killsOne) iCurDamageUnit -= iPerDamageUnit;
  if (mModelList.empty()) return;
  if (_isUnit() && killsOne && target) _loseModel(*target);
  if (iCurrentUnitNum == 0 && (_isUnit() || (_isTrap() && lost >= 1))) DeadAllUnit();
}

void LC_BattleGroup::OnHit(const Models& targets, int32_t damage) {
  const int64_t lost = _takeDamage(damage);
  if (mModelList.empty()) return;
  if (_isUnit()) {
    for (const auto& target : targets) {
      if (iPerDamageUnit < 1 || iCurDamageUnit < iPerDamageUnit) break;
      iCurDamageUnit -= iPerDamageUnit;
      _loseModel(*target);
    }
    if (iCurrentUnitNum == 0) DeadAllUnit();
  } else if (_isTrap() && lost >= 1 && iCurrentUnitNum == 0) {
    DeadAllUnit();
    _buryDying();
  }
}

void LC_BattleGroup::Fire(LC_BattleGroup* targetGroup, int32_t iTotalDamage) {
  if (mModelList.empty()) return targetGroup->OnHit(targetGroup->RandomTarget(), iTotalDamage);
  const Ref<ClassicBattleScene> battle = ClassicBattleScene::Loaded();
  const int32_t count = RandomShooterCount(battle->FirePercentage);
  const int32_t share = iTotalDamage / count;
  for (const Ref<LC_BattleUnitBase>& shooter : UT_Helper::PickRandomInList(mModelList, count)) {
    const auto shoot = [shooter, targetGroup, share] {
      const Ref<LC_BattleUnitBase> target = targetGroup->RandomTarget();
      shooter->ForceAttack(target, {targetGroup, [=] { targetGroup->OnHit(target, share); }});
    };
    LC_BattleHelper::DelayFunc({targetGroup, shoot}, Random::Range(battle->DelayTime.x, battle->DelayTime.y));
  }
  const int32_t rest = iTotalDamage - share * count;
  if (rest > 0) targetGroup->OnHit(targetGroup->RandomTarget(), rest);
  if (rest < 0) Log::Error("伤害溢出");

  const Ref<LC_BattleGroupInfo> panel = targetGroup->mUIInfo;
  if (panel && panel->iCurrentUnitNum != targetGroup->CurrentUnitNum())
    Log::Info(Concat(targetGroup->Owner()->Name(), "UI:", panel->iCurrentUnitNum,
                     "Data:", targetGroup->CurrentUnitNum()));
}

void LC_BattleGroup::DeadAllUnit() {
  for (const auto& model : mModelList) model->Dead();
}

void LC_BattleGroup::PutDyingList(LC_BattleUnitBase* unit) {
  if (std::ranges::count(mDyingList, Ref(unit))) return Log::Error("PutDyingList 添加错误");
  mDyingList.emplace_back(unit);
}

void LC_BattleGroup::_buryDying() {
  const size_t deadBefore = mDeadList.size();
  for (const auto& model : mDyingList)
    if (std::erase(mModelList, model)) mDeadList.push_back(model);
  if (mDeadList.size() - deadBefore != mDyingList.size())
    Log::Error(Concat("单位尸体没清理干净，mDyingList.Count:", mDyingList.size()));
  mDyingList.clear();
}
