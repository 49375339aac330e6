// What the battle tells its screen, which is a script.
#include "battle/replay/BattleFlags.h"
#include "battle/replay/data/ECSBattleData.h"
#include "battle/replay/front/BattleScripts.h"
#include "battle/replay/heroes/ECSBattleSkillManager.h"
#include "battle/replay/world/BattleController.h"
#include "engine/graphics/Screen.h"
#include "ui/core/UI_Manager.h"

using engine::Value;
using Round = ECS_Battle_Round_Data;
using Cast = ECS_Battle_Round_HeroSkillData;

namespace {

// A moment within a round. The casts so far count in full, and of the rest of the round's change, which the
// units caused, a fifth for each of their steps.
struct Moment {
  static constexpr int64_t allSteps = 5;

  const std::vector<Cast>& casts;
  int32_t lastCast;
  int64_t steps;

  // Sums are unsigned, so that absurd figures wrap around.
  template <class ChangeByCast>
  int64_t Between(uint64_t before, uint64_t after, ChangeByCast changeOf) const {
    uint64_t now = before, afterCasts = before;
    for (int32_t i = 0; i < std::ssize(casts); ++i) {
      const auto change = static_cast<uint64_t>(changeOf(casts[i]));
      afterCasts += change;
      if (i <= lastCast) now += change;
    }
    const auto rest = static_cast<int64_t>(afterCasts - after);
    return static_cast<int64_t>(
        now - static_cast<uint64_t>(rest / allSteps * steps + rest % allSteps * steps / allSteps));
  }
};

// The loser's bar is empty when he has lost what he loses in the end; the winner's keeps a rest.
int32_t PowerPercent(const ECSBattleData& data, bool isAtk, int64_t power) {
  const uint64_t start = isAtk ? data.StartAtkPower : data.StartDefPower;
  if (start == 0) return 0;
  const float lost = (1 - static_cast<float>(power) / static_cast<float>(start)) /
                     std::clamp(data.FailerPowerLostRatio, 0.001f, 1.0f);
  // In a double the float's error would show: 69 % in place of 70.
  const double percent = data.IsAtkWin == isAtk ? (1 - 0.99 * lost) * 100 : (1 - lost) * 100;
  return static_cast<int32_t>(std::clamp(percent, 0.0, 100.0));
}

void ShowRound(const Value::List& values) {
  if (const auto table = ScreenScript::MakeTable("lua_UT_Helper.CreateECSBattleRoundData", values))
    BattleScripts::TellScreen("UpdateDataPerRound", table);
}

}  // namespace

void BattleController::InitAndLoadUI() {
  ECSBattleData& data = *ECSBattleData::Instance();
  Value::List values{false, BattleFlags::Instance()->battleType, data.IsPvE && data.PvE_MapID != 0,
                     data.PvE_SceneID, data.TotalRoundInThisBattle};
  for (const bool isAtk : {true, false}) {
    values.emplace_back(isAtk ? data.atkFormationType : data.defFormationType);
    values.emplace_back(static_cast<int64_t>(isAtk ? data.StartAtkPower : data.StartDefPower));
    for (const EntityType kind : unitKinds)
      values.insert(values.end(), {data.StartNum(isAtk, kind), data.StartLevel(isAtk, kind)});
    for (size_t slot = 0; slot < heroSlots; ++slot) values.emplace_back(data.HeroID(isAtk, slot));
  }
  values.emplace_back(data.StartWallHP);

  const engine::LuaTable table = ScreenScript::MakeTable("lua_UT_Helper.CreateECSBattleInitData", values);
  if (const auto screens = UI_Manager::Instance(); screens && table)
    screens->HideSystemUI("UI_SYSTEM_MAINCITYUI");
  ScreenScript::Open(BattleScripts::battleScreen, table);
}

void BattleController::ReInitUIData() {
  const Round start = ECSBattleData::Instance()->StartAsRound();
  Value::List values{0};
  for (const bool isAtk : {true, false}) {
    values.emplace_back(static_cast<int64_t>(isAtk ? start.AtkPower : start.DefPower));
    for (const EntityType kind : unitKinds) values.emplace_back(start.UnitNum(isAtk, kind));
  }
  values.emplace_back(start.WallHP);
  ShowRound(values);
}

void BattleController::UpdateUIData(int32_t round, int32_t heroRound, int32_t unitRound) {
  const ECSBattleData& data = *ECSBattleData::Instance();
  if (!data.roundData.contains(round)) return;
  const Round& after = data.roundData.at(round);
  const Round before =
      data.roundData.contains(round - 1) ? data.roundData.at(round - 1) : data.StartAsRound();
  const Moment moment{after.HeroCastSkillList, heroRound,
                      std::clamp<int64_t>(unitRound + 1, 0, Moment::allSteps)};
  const auto asCount = [](int64_t number) {
    return static_cast<int32_t>(std::clamp<int64_t>(number, 0, INT32_MAX));
  };

  const int32_t wall =
      after.WallHP < 1 ? 0
                       : asCount(moment.Between(before.WallHP, after.WallHP, [](const Cast&) { return 0; }));
  auto shown = CurrentUnitsArray.emplace().begin();
  Value::List values{round};
  for (const bool isAtk : {true, false}) {
    const auto powerOf = isAtk ? &Round::AtkPower : &Round::DefPower;
    const int64_t power = moment.Between(before.*powerOf, after.*powerOf, [&](const Cast& cast) {
      return isAtk ? cast.AtkPowerEffect : cast.DefPowerEffect;
    });
    values.emplace_back(!isAtk && wall >= 1 ? 100 : PowerPercent(data, isAtk, power));
    values.emplace_back(power);
    for (const EntityType kind : unitKinds) {
      *shown = asCount(
          moment.Between(before.UnitNum(isAtk, kind), after.UnitNum(isAtk, kind),
                         [&](const Cast& cast) { return cast.SkillEffect.GetChangeNum(isAtk, kind); }));
      values.emplace_back(*shown++);
    }
  }
  values.emplace_back(wall);
  ShowRound(values);
}

void BattleController::ShowHeroSkillUI(bool isAtk, int32_t heroID) {
  ECSBattleSkillManager::Instance()->PlayHeroSeq(isAtk, heroID);
}

void BattleController::DisableChangeOrientationBtn() {
  BattleScripts::TellScreen("DisableChangeOrientationBtn");
}

void BattleController::SetScreenOrientation(bool landscape) {
  engine::Screen& screen = engine::Screen::Current();
  if (screen.IsLandscape() == landscape) return;
  screen.SetLandscape(landscape);
  constexpr float keepsSizes = 0.5f;  // when width and height change places
  for (const auto& scaler : engine::Scenes::FindAll<engine::CanvasScaler>())
    scaler->SetMatch(landscape ? keepsSizes : 0);
  if (!BattleScripts::IsOpen(BattleScripts::battleScreen)) return;
  if (const auto root = UI_Manager::Instance()->GetUISystem(BattleScripts::battleScreen))
    if (const auto scaler = root->GetAbove<engine::CanvasScaler>()) scaler->SetMatch(landscape ? 1 : 0);
}
