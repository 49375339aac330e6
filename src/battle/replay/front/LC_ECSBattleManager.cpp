/*
 * Starts the battles that have no report, switches speed and orientation while one runs, and opens
 * the result afterwards. To start one, it sets the mode in the shared BattleFlags, has
 * ECSBattleData fill in the armies and then loads the scene. The result screens take their figures
 * from that same ECSBattleData. The tutorial also changes shared settings, which EndScriptedMode
 * puts back. Describe offers all this to scripts.
 */
#include "battle/replay/front/LC_ECSBattleManager.h"

#include "app/scenes/LC_SceneManager.h"
#include "battle/replay/data/ECSBattleData.h"
#include "battle/replay/front/BattleScripts.h"
#include "battle/replay/settings/SettingManager.h"
#include "battle/replay/tutorial/BattleTutorialManager.h"
#include "battle/replay/wall/TrapSystem.h"
#include "battle/replay/world/BattleController.h"
#include "engine/core/Class.h"
#include "engine/ecs/EntityWorld.h"
#include "engine/graphics/Screen.h"
#include "protocol/Common.h"

namespace {

BattleFlags& Flags() {
  return *BattleFlags::Instance();
}

void ShowStageResult(const ECSBattleData& data) {
  constexpr const char* screen = "UI_SYSTEM_PUSHMAP_RESULT";
  if (BattleScripts::IsOpen(screen)) return;
  // The script function takes these by position: map, win, stars and three heroes, followed by one
  // item for each reward.
  engine::Value::List values{data.PvE_MapID,     data.PvE_Win,       data.PvE_Star,
                             data.Atk_Hero_0_ID, data.Atk_Hero_1_ID, data.Atk_Hero_2_ID};
  if (data.PvE_Rewards)
    for (const auto& reward : data.PvE_Rewards->reward) {
      const engine::LuaTable item =
          ScreenScript::MakeTable("lua_UT_Helper.CreateItemData", reward->X, reward->Y, reward->Z, reward->W);
      // One item that can't be made keeps the whole screen from opening.
      if (!item) return;
      values.push_back(engine::ToValue(item));
    }
  ScreenScript::Open(screen, "lua_UT_Helper.CreateECSBattlePvEResultData", values);
}

// The share of its power that a side has lost: 1000 at the start and 250 at the end give 0.75. A
// side that began with nothing has lost 0, which also avoids a division by zero, and one that
// ended stronger is clamped to 0. The conversion comes before the division, which would otherwise
// drop the fraction.
float LostFraction(uint64_t startPower, uint64_t lastPower) {
  return startPower == 0
             ? 0
             : engine::Clamp01(1 - static_cast<float>(lastPower) / static_cast<float>(startPower));
}

void ShowReportResult(const ECSBattleData& data) {
  constexpr const char* screen = "UI_SYSTEM_BattleRts";
  // Rounds count from 0, so the last of five is round 4. If it isn't stored there are no final
  // powers to compare, and no screen opens.
  const auto last = data.roundData.find(data.TotalRoundInThisBattle - 1);
  if (last == data.roundData.end()) return;
  if (BattleScripts::IsOpen(screen)) return;
  ScreenScript::Open(screen, "lua_UT_Helper.CreateECSBattlePvPResultData", data.IsAtkWin,
                     LostFraction(data.StartAtkPower, last->second.AtkPower),
                     LostFraction(data.StartDefPower, last->second.DefPower));
}

}  // namespace

// ---------------------------------------------------------------- battles without a report

void LC_ECSBattleManager::ShowTutorialBattle() {
  Flags().battleType = ECSBattleType::Tutorial;
  BattleController& battle = *BattleController::Instance();
  battle.World().Get<TrapSystem>()->ResetDelayTime();
  battle.RevertUnitColor = true;  // the player defends
  // This overwrites the shared settings, and the values stay until EndScriptedMode sets the usual
  // ones again.
  SettingManager::SettingData().Move_Delay_Time = {TUTORIAL_BATTLE_WAIT_TIME, TUTORIAL_BATTLE_WAIT_TIME};
  ECSBattleData::Instance()->IsPvE = false;
  ECSBattleData::Instance()->UpdateAssetData_TutorialBattle();
  // Last, so that the mode, the settings and the armies are in place before the scene is loaded.
  LC_SceneManager::Instance()->LoadScene_ECS();
}

void LC_ECSBattleManager::CloseTutorialBattle() {
  // Must come before CloseSimulateBattle. That sets the mode to Normal, after which
  // EndScriptedMode would return early and leave the tutorial's move delay in the settings.
  EndScriptedMode();
  BattleController::Instance()->RevertUnitColor = false;
  CloseSimulateBattle();
}

void LC_ECSBattleManager::ShowSimulateBattleBySetting(SceneType sceneType) {
  Flags().battleType = ECSBattleType::Simulate;
  ECSBattleData::Instance()->UpdateAssetData_SimulateBattle(sceneType == SceneType::ST_ECS_PLAIN_BATTLE);
  LC_SceneManager::Instance()->LoadScene_ECS(sceneType);
}

// Closes a simulated battle, and is also the last step of closing the tutorial.
void LC_ECSBattleManager::CloseSimulateBattle() {
  Flags().HasBattleOver = true;
  Flags().battleType = ECSBattleType::Normal;
  BattleScripts::Close(BattleScripts::battleScreen);
}

void LC_ECSBattleManager::EndScriptedMode() {
  constexpr engine::Vector2 usualMoveDelay{0, 8};
  // Done whatever the mode is, so a tutorial manager left behind goes even when the mode is Normal
  // again.
  if (const auto tutorial = engine::Single<BattleTutorialManager>()) tutorial->DestroySelf();
  // In other modes the move delay is left as it is.
  if (Flags().battleType != ECSBattleType::Tutorial && Flags().battleType != ECSBattleType::Simulate) return;
  Flags().battleType = ECSBattleType::Normal;
  SettingManager::SettingData().Move_Delay_Time = usualMoveDelay;
}

// ---------------------------------------------------------------- during a battle

void LC_ECSBattleManager::SetECSBattleSpeed(float /*speed*/) {
  switch (Flags().battleSpeed) {
    case BattleSpeedEnum::Speed_1:
      return Flags().SetSpeed(BattleSpeedEnum::Speed_2);
    case BattleSpeedEnum::Speed_2:
      return Flags().SetSpeed(BattleSpeedEnum::Speed_4);
    case BattleSpeedEnum::Speed_4:
      return Flags().SetSpeed(BattleSpeedEnum::Speed_1);
  }
}

void LC_ECSBattleManager::ChangeOrientation() {
  // Landscape now means false is passed, the same value that ForceSetOrientationPortrait uses.
  BattleController::SetScreenOrientation(!engine::Screen::Current().IsLandscape());
}

void LC_ECSBattleManager::ForceSetOrientationPortrait() {
  BattleController::SetScreenOrientation(false);
}

void LC_ECSBattleManager::ShowResultUI(bool isPushMap) {
  // Set before any screen opens. The systems that check this flag, such as AudioSystem and
  // GroupStateSystem, then treat the battle as finished even if no result can be shown.
  Flags().HasBattleOver = true;
  (isPushMap ? ShowStageResult : ShowReportResult)(*ECSBattleData::Instance());
  // Opens only for a real rise: levels 4 and 5 bring the notice, while 5 and 5, or the cleared 0
  // and 0, don't.
  if (cacheLevelUp_CurLevel < cacheLevelUp_TarLevel)
    ScreenScript::Open("UI_SYSTEM_COMMANDERLEVELUP_NOTICE", "lua_UT_Helper.CreateCommanderLevelUpTable",
                       cacheLevelUp_CurLevel, cacheLevelUp_TarLevel);
  // Cleared so that the next battle doesn't show the same notice again.
  cacheLevelUp_CurLevel = cacheLevelUp_TarLevel = 0;
  isLoadingPushmapBattleScene = false;
}

// ---------------------------------------------------------------- what the screens keep here

void LC_ECSBattleManager::SetIfNeedShowLevelUpUIWhenAfterBattle(int32_t curLevel, int32_t tarLevel) {
  cacheLevelUp_CurLevel = curLevel;
  cacheLevelUp_TarLevel = tarLevel;
}

int32_t LC_ECSBattleManager::GetCacheHeroLevel(int32_t heroID) const {
  const auto found = cacheHeroLevelMap.find(heroID);
  return found == cacheHeroLevelMap.end() ? 0 : found->second;
}

std::optional<std::vector<std::string>> LC_ECSBattleManager::GetLastBattleDataDebug() const {
  return ECSBattleData::Instance()->BattleDebugInfo;
}

// Offers a field of BattleFlags as if it were a property of the manager. The accessors ignore the
// manager they are given and use the shared flags, so a script that writes one changes that field
// alone, without passing through SetSpeed.
template <auto Field>
static void DescribeFlag(engine::Class<LC_ECSBattleManager>& type, const char* name) {
  using Number = std::remove_reference_t<decltype(Flags().*Field)>;
  type.Property<[](const LC_ECSBattleManager&) { return Flags().*Field; },
                [](LC_ECSBattleManager&, Number value) { Flags().*Field = value; }>(name);
}

void Describe(engine::Class<LC_ECSBattleManager>& type) {
  using T = LC_ECSBattleManager;
  type.Scriptable()
      .StaticProperty<&T::Instance>()
      .Method<&T::ShowTutorialBattle>()
      .Method<&T::CloseTutorialBattle>()
      .Method<&T::IsTutorialBattle>()
      .Method<&T::ShowSimulateBattleBySetting>()
      .Method<&T::CloseSimulateBattle>()
      .Method<&T::SetECSBattleSpeed>()
      .Method<&T::ChangeOrientation>()
      .Method<&T::ForceSetOrientationPortrait>()
      .Method<&T::ShowResultUI>()
      .Method<&T::GetIsLoadingPushmapBattleScene>()
      .Method<&T::SetIsLoadingPushmapBattleScene>()
      .Method<&T::SetIfNeedShowLevelUpUIWhenAfterBattle>()
      .Method<&T::GetCacheHeroLevel>()
      .Method<&T::SetCacheHeroLevel>()
      .Method<&T::ClearCacheHeroLevel>()
      .Method<&T::GetLastBattleDataDebug>();
  DescribeFlag<&BattleFlags::battleType>(type, "battleType");
  // This and the next name differ only in case: battleSpeed is the step that SetECSBattleSpeed
  // switches on, and BattleSpeed is the factor that group movement is multiplied by.
  DescribeFlag<&BattleFlags::battleSpeed>(type, "battleSpeed");
  DescribeFlag<&BattleFlags::BattleSpeed>(type, "BattleSpeed");
}
