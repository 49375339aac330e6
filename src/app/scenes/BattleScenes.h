#pragma once

#include "app/scenes/SceneType.h"

constexpr bool IsECSBattle(SceneType type) {
  using enum SceneType;
  return type == ST_ECS_DESERT_BATTLE || type == ST_ECS_PLAIN_BATTLE || type == ST_ECS_CITY_BATTLE;
}

// Unlike other scenes, a battle isn't kept for later: it is unloaded when the player leaves it.
constexpr bool IsBattle(SceneType type) {
  return IsECSBattle(type) || type == SceneType::ST_FIGHT_SAND || type == SceneType::ST_FIGHT_REPLAY;
}

// The screen of a replayed battle opens, and hides all others, before its scene is loaded. This undoes it
// when the first type won't be shown after all, unless the second, which is shown instead, needs that screen.
void GiveUpBattleScreen(SceneType lost, SceneType instead);
