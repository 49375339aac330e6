#include "battle/classic/groups/Commands.h"

#include "battle/classic/groups/LC_BattleGroup.h"
#include "battle/classic/states/SM_Machine_BattleGroup.h"
#include "battle/classic/units/LC_BattleUnitBase.h"

static engine::Ref<LC_BattleGroup> GroupOn(const engine::SceneObject* object) {
  return object ? object->Get<LC_BattleGroup>() : nullptr;
}

void IdleCommand::OnExecute(engine::SceneObject* target) {
  if (const auto group = GroupOn(target))
    for (const auto& model : group->mModelList) model->Stop();
}

void MoveCommand::OnExecute(engine::SceneObject* target) {
  if (const auto group = GroupOn(target)) group->mStateMachine->SetMovePosition(kDestination);
}

FireCommand::FireCommand(LC_BattleGroup* target, int32_t damage) : mTarget(target), mDamage(damage) {}

void FireCommand::OnExecute(engine::SceneObject* target) {
  if (const auto group = GroupOn(target)) group->mStateMachine->Attack(mTarget, mDamage);
}
