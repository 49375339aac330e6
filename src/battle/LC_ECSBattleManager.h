#pragma once

// Leads from one battle to the next.
class LC_ECSBattleManager {
 public:
  static LC_ECSBattleManager* Instance() {
    static LC_ECSBattleManager instance;
    return &instance;
  }

  // While a battle of the campaign map is loading.
  bool GetIsLoadingPushmapBattleScene() const { return m_bIsLoadingPushmapBattleScene; }
  void SetIsLoadingPushmapBattleScene(bool bLoading) { m_bIsLoadingPushmapBattleScene = bLoading; }

  // The one that new players see: it is about a city.
  void ShowTutorialBattle();

 private:
  bool m_bIsLoadingPushmapBattleScene = false;
};
