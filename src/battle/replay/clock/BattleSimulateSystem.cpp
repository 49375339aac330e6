#include "battle/replay/clock/BattleSimulateSystem.h"

#include <map>

#include "battle/replay/BattleFlags.h"
#include "battle/replay/data/ECSBattleData.h"
#include "battle/replay/front/LC_ECSBattleManager.h"
#include "battle/replay/heroes/HeroHybridManager.h"
#include "battle/replay/records/UnitRecords.h"
#include "battle/replay/settings/SettingManager.h"
#include "battle/replay/world/BattleController.h"
#include "engine/core/Clock.h"

using engine::Entity;

namespace {

constexpr int32_t deadlyStep = 3;                       // the one of the units' steps at which entities die
constexpr int32_t maxVehicles = 99, maxSoldiers = 999;  // that die in a divide at a time

BattleFlags& Flags() {
  return *BattleFlags::Instance();
}

bool Crosses(float timer, float seconds, float instant) {
  return timer <= instant && timer + seconds > instant;
}

}  // namespace

void BattleSimulateSystem::ResetData() {
  isRunning = false;
  round = 0;
  now = {};
  Flags().simulateState = SimulateState::WaitForBattleBegin;
  Flags().HasBattleOver = Flags().HasDestroyWall = false;
}

void BattleSimulateSystem::Begin() {
  ResetData();
  isRunning = true;
  BeginBattleTime = BattleController::Instance()->CalculateUnitMoveTime();
  const engine::Vector2 delay = SettingManager::SettingData().Move_Delay_Time;
  if (!Flags().IsTutorial()) BeginBattleTime += (delay.x + delay.y) * 0.5f;
}

// ---------------------------------------------------------------- time

void BattleSimulateSystem::OnStep() {
  constexpr float longestSlice = 0.25f;  // a longer one could skip a cast or a step
  if (!isRunning) return;
  const float seconds = engine::Clock::Delta() * static_cast<float>(Flags().BattleSpeed);
  const auto slices = static_cast<int>(std::ceil(seconds / longestSlice));
  for (int slice = 0; slice < slices && isRunning && !Flags().HasBattleOver; ++slice)
    _advance(seconds / static_cast<float>(slices));
}

void BattleSimulateSystem::_advance(float seconds) {
  switch (Flags().simulateState) {
    case SimulateState::WaitForBattleBegin:
      BeginBattleTime -= seconds;
      if (BeginBattleTime <= 0) Flags().simulateState = SimulateState::CalculateDamage;
      return;
    case SimulateState::CalculateDamage:
      return _beginRound();
    case SimulateState::SimulateDamage:
      return _playRound(seconds);
  }
}

void BattleSimulateSystem::_beginRound() {
  const ECSBattleData& data = *ECSBattleData::Instance();
  const bool hasResult = data.TotalRoundInThisBattle > 0;  // a developer's battle has none
  if (round > MAX_CACULATE_ROUND_NUM || (hasResult && round == data.TotalRoundInThisBattle)) {
    isRunning = false;
    if (hasResult && !Flags().IsTutorial()) _endBattle();  // the tutorial ends its battle itself
    return;
  }

  if (const auto found = data.roundData.find(round); found != data.roundData.end()) {
    BattleController& battle = *BattleController::Instance();
    battle.WallHP = found->second.WallHP;
    if (battle.WallHP == 0 && !std::exchange(Flags().HasDestroyWall, true)) battle.DestroyWall();
    for (const EntityType kind : trapKinds) battle.TrapHP(kind) = found->second.TrapHP(kind);
    now.totalHeroNum = static_cast<int32_t>(found->second.HeroCastSkillList.size());
  }
  Flags().simulateState = SimulateState::SimulateDamage;
}

void BattleSimulateSystem::_endBattle() {
  BattleController::SetScreenOrientation(false);
  BattleController::DisableChangeOrientationBtn();
  Flags().HasBattleOver = true;
  BattleController::Instance()->ForceMoveDownWallIfIsInvoking();
  const ECSBattleData& data = *ECSBattleData::Instance();
  LC_ECSBattleManager::Instance()->ShowResultUI(data.IsPvE && data.PvE_MapID != 0);
}

void BattleSimulateSystem::_playRound(float seconds) {
  const float heroTime = BASE_HERO_TIME * static_cast<float>(now.totalHeroNum);
  const float wholeTime = heroTime + BASE_UNIT_TIME * TOTAL_UNIT_ROUND_NUM;
  if (now.roundTime < heroTime) {
    _playHeroSlot(seconds);
  } else if (now.roundTime < wholeTime) {
    if (Crosses(now.unitRoundTime, seconds, BASE_UNIT_TIME)) _playUnitStep();
    now.unitRoundTime += seconds;
  } else {
    // The last step falls on the round's very end, and so mostly behind it.
    while (now.unitRound < TOTAL_UNIT_ROUND_NUM) _playUnitStep();
    now = {};
    ++round;
    Flags().simulateState = SimulateState::CalculateDamage;
  }
  now.roundTime += seconds;
}

void BattleSimulateSystem::_playHeroSlot(float seconds) {
  if (Crosses(now.heroRoundTime, seconds, HERO_CAST_SKILL_TIME)) _castSkill();
  if (Crosses(now.heroRoundTime, seconds, HERO_UI_UPDATE_TIME)) {
    BattleController::Instance()->UpdateUIData(round, now.heroRound, -1);
    _killUnits();
  }
  if (Crosses(now.heroRoundTime, seconds, BASE_HERO_TIME)) {
    now.heroRoundTime -= BASE_HERO_TIME;
    now.heroRound = std::min(now.heroRound + 1, now.totalHeroNum - 1);
  }
  now.heroRoundTime += seconds;
}

void BattleSimulateSystem::_castSkill() {
  const ECSBattleData& data = *ECSBattleData::Instance();
  const ECS_Battle_Round_HeroSkillData& cast = data.roundData.at(round).HeroCastSkillList.at(now.heroRound);
  if (HeroHybridController* hero = HeroHybridManager::Instance()->GetHeroFromList(cast.IsAtk, cast.HeroID)) {
    hero->PlayAction(State::State_Attack);
    hero->CastSkill(cast.SkillID, data.GetCachePositions(TeamOf(!cast.IsAtk), cast.Target));
  }
  BattleController::ShowHeroSkillUI(cast.IsAtk, cast.HeroID);
}

bool BattleSimulateSystem::_isLastRound() const {
  return round == std::min(ECSBattleData::Instance()->TotalRoundInThisBattle - 1, MAX_CACULATE_ROUND_NUM);
}

void BattleSimulateSystem::_playUnitStep() {
  const int32_t step = now.unitRound++;
  now.unitRoundTime -= BASE_UNIT_TIME;
  BattleController::Instance()->UpdateUIData(round, now.heroRound, step);
  // In the end the field shows what the screen says.
  const bool isEnd = step == TOTAL_UNIT_ROUND_NUM - 1 && _isLastRound();
  if (step == deadlyStep || isEnd) _killUnits();
}

// ---------------------------------------------------------------- losses

// In each divide the earliest die first, and those are the front rows.
void BattleSimulateSystem::_killUnits() {
  const engine::EntityStore& entities = Entities();
  for (const bool isAtk : {true, false}) {
    std::vector<Entity> living = entities.Select(isAtk ? engine::KindsOf<Unit_Filter, Team_Atk_Filter>()
                                                       : engine::KindsOf<Unit_Filter, Team_Def_Filter>());
    std::erase_if(living, [&](Entity unit) { return entities.Get<UnitComponent>(unit).Health < 1; });

    const PerKind quota = Flags().IsTutorial()                            ? UpdateTutorialDamage(isAtk)
                          : Flags().battleType == ECSBattleType::Simulate ? UpdateSimulateDamage()
                                                                          : CalculateDamage(isAtk, living);
    std::map<int32_t, PerKind> killedByDivide;
    for (const Entity entity : living) {
      UnitComponent& unit = entities.Get<UnitComponent>(entity);
      const auto kind = static_cast<size_t>(unit.UnitType);
      if (killedByDivide[entities.Get<DivideComponent>(entity).DivideIndex][kind]++ < quota[kind])
        unit.Health = 0;
    }
  }
}

BattleSimulateSystem::PerKind BattleSimulateSystem::CalculateDamage(bool isAtk,
                                                                    const std::vector<Entity>& living) const {
  // Not the controller's counts: those include the dying, who would be killed for a second time.
  PerKind alive{}, quota{};
  for (const Entity unit : living) ++alive[static_cast<size_t>(Entities().Get<UnitComponent>(unit).UnitType)];

  BattleController& battle = *BattleController::Instance();
  for (size_t i = 0; i < quota.size(); ++i) {
    const EntityType kind = unitKinds[i];
    const int32_t shown =
        battle.CurrentUnitsArray ? (*battle.CurrentUnitsArray)[isAtk ? i : quota.size() + i] : 0;
    const int32_t damage = GetTotalDamage(ECSBattleData::Instance()->StartNum(isAtk, kind), shown,
                                          battle.UnitTotalNum(isAtk, kind), alive[i]);
    quota[i] =
        std::clamp(damage / battle.DIVIDE_NUM, 0, kind == EntityType::Infantry ? maxSoldiers : maxVehicles);
  }
  return quota;
}

int32_t BattleSimulateSystem::GetTotalDamage(int32_t startNum, int32_t cNum, int32_t startRNum,
                                             int32_t cRNum) {
  constexpr int32_t all = 9999;
  if (cNum == 0) return all;
  if (cNum == startNum) return 0;
  const float troopsLeft = static_cast<float>(cNum) / static_cast<float>(int64_t{startNum} + 1);
  const float entitiesLeft = static_cast<float>(cRNum) / static_cast<float>(startRNum + 1);
  if (troopsLeft >= entitiesLeft) return 0;
  return cRNum - std::max(1, static_cast<int32_t>(troopsLeft * static_cast<float>(startRNum)));
}

// After a skirmish the attacker loses his whole army.
BattleSimulateSystem::PerKind BattleSimulateSystem::UpdateTutorialDamage(bool isAtk) const {
  constexpr int32_t skirmishRound = 8, routRound = 13;
  if (round >= routRound)
    return isAtk ? PerKind{maxVehicles, maxSoldiers, maxVehicles, maxVehicles} : PerKind{};
  return {0, round >= skirmishRound ? 1 : 0, 0, 0};
}
