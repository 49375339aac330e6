#pragma once

#include <cstdint>

// What game code asks a model to play. Each model tells which state of its animator that is.
enum class AnimationName : int32_t {
  NONE = -1,

  IDLE_1 = 0,
  IDLE_2,
  IDLE_3,
  IDLE_4,
  IDLE_5,
  WALK_1 = 11,
  WALK_2,
  WALK_3,
  WALK_4,
  WALK_5,
  RUN_1 = 21,
  RUN_2,
  BEATTACK_1 = 31,
  DEAD_1 = 41,
  DEAD_2,
  PUNCHDOWN_1 = 51,

  Building_Idle = 60,
  Building_Work,
  Building_Ready,
  Building_Cure,

  Hero_Idle = 70,
  Hero_Head,
  Hero_LeftHand,
  Hero_RightHand,
  Hero_Chest,
  Hero_Stomach,
  Hero_InPrison,
  Hero_Walk,
  Hero_Attack,
  Hero_Die,
  Hero_Idle_1,
  Hero_Welcome,

  ATTACK_1 = 101,
  ATTACK_2,
  ATTACK_3,
  ATTACK_4,

  Rts_Idle = 150,
  Rts_Walk,
  Rts_Attack,
  Rts_Hurt,
  Rts_KickAss,
  Rts_Die,

  RUSH_START = 201,
  RUSH_UPDATE,
  RUSH_END,
  BORN = 301,

  GFX_1 = 1000,
  GFX_2,
  GFX_3,
  GFX_4,
  GFX_5,
  GFX_6,
  GFX_7,
  GFX_8,
  GFX_9,
  GFX_10,

  UI_SHOW = 2000,
  UI_UPDATE,
  UI_HIDE,
  UI_MINIMIZE,
  UI_MAXIMIZE,
  UI_SPECIAL_1,
  UI_SPECIAL_2,
  UI_SPECIAL_3,
  UI_SPECIAL_4,
  UI_SPECIAL_5,
  UI_SPECIAL_6,
  UI_SPECIAL_7,
  UI_END = 2999,

  MAX_COUNT = 3000  // no animation yet
};

// There are two values for "none".
constexpr bool IsAnimation(AnimationName eName) {
  return eName > AnimationName::NONE && eName != AnimationName::MAX_COUNT;
}
