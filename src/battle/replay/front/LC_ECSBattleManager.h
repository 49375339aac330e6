#pragma once

#include "engine/core/Singletons.h"

// Leads from one battle to the next.
class LC_ECSBattleManager {
 public:
  static LC_ECSBattleManager* Instance() { return engine::PerGame<LC_ECSBattleManager>(); }

  // While a battle of the campaign map is loading.
  bool GetIsLoadingPushmapBattleScene() const { return m_bIsLoadingPushmapBattleScene; }
  void SetIsLoadingPushmapBattleScene(bool bLoading) { m_bIsLoadingPushmapBattleScene = bLoading; }

  // The one that new players see: it is about a city.
  void ShowTutorialBattle();

 private:
  bool m_bIsLoadingPushmapBattleScene = false;
};
