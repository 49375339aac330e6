#pragma once

#include <cstdint>

// The kinds of scenes; LC_SceneManager knows the engine's scene of each.
enum class SceneType : int32_t {
  ST_NONE = 0,  // no scene is shown
  ST_GAME_START = 1,
  ST_MAIN_CITY = 2,
  ST_WORLD = 3,
  ST_FIGHT_SAND = 4,
  ST_FIGHT_REPLAY = 5,
  ST_FIGHT_REPLAY_AR = 6,
  ST_3D_CHAPTER = 7,
  ST_ECS_DESERT_BATTLE = 8,
  ST_ECS_PLAIN_BATTLE = 9,
  ST_ECS_CITY_BATTLE = 10
};
