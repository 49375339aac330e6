#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "app/scenes/SceneType.h"
#include "battle/replay/BattleFlags.h"

// The replayed battle as scripts and the rest of the client see it: starts the scripted battles, switches
// speed and orientation, and opens the result. Its mode and speed are kept in BattleFlags.
class LC_ECSBattleManager {
 public:
  static constexpr float TUTORIAL_BATTLE_WAIT_TIME = 10;  // until its armies set out

  static LC_ECSBattleManager* Instance() { return engine::PerGame<LC_ECSBattleManager>(); }

  // ---- Battles without a report

  // The one that new players see: it is about a city.
  void ShowTutorialBattle();
  void CloseTutorialBattle();
  bool IsTutorialBattle() const { return BattleFlags::Instance()->IsTutorial(); }
  // For developers: the armies of the settings fight, with a wall in the scene that has one.
  void ShowSimulateBattleBySetting(SceneType sceneType);
  void CloseSimulateBattle();
  // Before a reported battle, in case one of those two was left without being closed.
  void EndScriptedMode();

  // ---- During a battle

  // From 1 to 2, 4 and 1 again, whatever is passed.
  void SetECSBattleSpeed(float speed);
  void ChangeOrientation();
  void ForceSetOrientationPortrait();
  // Ends the battle. The result is a stage's or a letter's.
  void ShowResultUI(bool isPushMap);

  // ---- What the screens around a battle keep here

  // While a battle of the campaign map is loading, and until its result.
  bool GetIsLoadingPushmapBattleScene() const { return isLoadingPushmapBattleScene; }
  void SetIsLoadingPushmapBattleScene(bool isLoading) { isLoadingPushmapBattleScene = isLoading; }
  // The notice then comes with the result.
  void SetIfNeedShowLevelUpUIWhenAfterBattle(int32_t curLevel, int32_t tarLevel);

  int32_t GetCacheHeroLevel(int32_t heroID) const;  // 0 for one who isn't there
  void SetCacheHeroLevel(int32_t heroID, int32_t level) { cacheHeroLevelMap[heroID] = level; }
  void ClearCacheHeroLevel() { cacheHeroLevelMap.clear(); }

  std::optional<std::vector<std::string>> GetLastBattleDataDebug() const;

 private:
  int32_t cacheLevelUp_CurLevel = 0, cacheLevelUp_TarLevel = 0;
  bool isLoadingPushmapBattleScene = false;
  std::map<int32_t, int32_t> cacheHeroLevelMap;
};
void Describe(engine::Class<LC_ECSBattleManager>& type);
