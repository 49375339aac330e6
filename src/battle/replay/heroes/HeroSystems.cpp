/*
 * Decides what each hero does in a frame and passes it on to his model. HeroSystem gathers the
 * enemy groups for each side and runs a job over its heroes, which writes target, state and
 * position to their components. HeroHybridSystem reads these, plays the clips and moves the model.
 * In return it writes IsCasting, which the job puts above any other state.
 */
#include "battle/replay/heroes/HeroSystems.h"

#include "battle/replay/BattleFlags.h"
#include "battle/replay/data/ECSBattleData.h"
#include "battle/replay/heroes/HeroHybridManager.h"
#include "battle/replay/settings/SettingManager.h"
#include "battle/replay/world/BattleController.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"

using engine::Entity;
using enum State;

namespace {

// For the heroes of one side.
struct HeroUpdateJob {
  bool HasBattleOver, IsAtk, TeamWin, HasWall;
  float step;  // the way of a frame
  std::vector<EnemyGroup> enemies;

  void operator()(Entity, HeroComponent& hero, HeroStateComponent& state, HeroNavComponent& nav) const {
    const EnemyGroup* enemy = HasBattleOver ? nullptr : NearestInDivide(enemies, 0, nav.NavPosition);
    state.State = state.IsCasting ? State_Attack : StateOf(hero);  // by the target of the frame before

    hero.TargetGroup = enemy ? enemy->id : noGroup;
    hero.DistanceToTargetGroup = enemy ? GroundDistance(nav.NavPosition, enemy->position) : noDistance;
    if (enemy) hero.TargetPos = enemy->position;
    // Attackers walk towards greater z, defenders towards smaller. The distance stored above was
    // measured before this step.
    if (state.State == State_Run) nav.NavPosition.z += IsAtk ? step : -step;
  }

  State StateOf(const HeroComponent& hero) const {
    // The end of the battle first clears the target, so a loser's hero who had one falls a frame
    // later, and not before his cast is over.
    if (hero.TargetGroup == noGroup) return HasBattleOver && !TeamWin ? State_Death : State_Idle;
    const bool isBehindWall = HasWall && !IsAtk;
    // Behind a wall a defender attacks at any distance once he has a target. Otherwise, an
    // AttackDistance of 10 means attacking at 10 and running at 10.5.
    return isBehindWall || hero.DistanceToTargetGroup <= hero.AttackDistance ? State_Attack : State_Run;
  }
};

}  // namespace

void HeroSystem::OnStep() {
  if (atkHeroes.Empty() && defHeroes.Empty()) return;
  const auto jobFor = [](bool isAtk, std::vector<EnemyGroup> enemies) {
    return HeroUpdateJob{.HasBattleOver = BattleFlags::Instance()->HasBattleOver,
                         .IsAtk = isAtk,
                         .TeamWin = ECSBattleData::Instance()->IsAtkWin == isAtk,
                         .HasWall = BattleController::Instance()->WallIsExist(),
                         .step = engine::Clock::Delta() * SettingManager::SettingData().Group_MoveSpeed,
                         .enemies = std::move(enemies)};
  };
  atkHeroes.InParallel(jobFor(true, defGroups.AsEnemies()));
  defHeroes.InParallel(jobFor(false, atkGroups.AsEnemies()));
}

void HeroHybridSystem::OnStep() {
  heroes.ForEach([](Entity, const HeroComponent& hero, HeroStateComponent& state, const HeroNavComponent& nav,
                    const TeamComponent& team) {
    HeroHybridController* model =
        HeroHybridManager::Instance()->GetHeroFromList(team.Team == TeamType::Team_Atk, hero.HeroID);
    if (!model) return engine::Log::Error("Error No HeroController");
    state.IsCasting = model->IsCasting();
    if (state.State == State_Attack || state.IsCasting) {  // he stands; only a cast starts his attack clip
      model->PlayActionIdleIfFirstAttack();
      model->PlayActionIdleIfAttackFinish();
      return;
    }
    model->PlayAction(state.State);
    // Moved only while he runs, so a hero who casts or falls stays where his last step took him.
    if (state.State == State_Run) model->SetPosition(nav.NavPosition);
  });
}
