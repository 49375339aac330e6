#pragma once

// Animates the units of a battle.
struct AnimationHighSystem {
  static inline bool CreateBullet = true;  // whether they are seen to shoot
};
