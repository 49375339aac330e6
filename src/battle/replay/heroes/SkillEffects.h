#pragma once

#include <span>
#include <string>
#include <vector>

#include "config/Tables.h"
#include "engine/core/Math.h"

enum class ECSBattleSkillType : int32_t {
  Base = 1,  // impacts on the targets
  Bullet,    // a projectile from the caster, and its impact
  Charge     // one effect on the caster's line, and one on the target
};

// One of the effects of a cast. Times are seconds from the cast.
struct SkillEffect {
  static constexpr float AUTO_DISABLE_TIME = 5;

  std::string EffectName;
  engine::Vector3 BeginPos, EndPos;
  float MoveSpeed = 0;  // it flies on beyond the end
  float DelayTime = 0;
  float scale = 1;
  float AutoDisableTime = AUTO_DISABLE_TIME;
};

// What a cast from `start` shows, by the chances of its row. A row whose columns are too short, or whose
// projectile has no speed, is logged and shows nothing.
std::vector<SkillEffect> DrawSkillEffects(const CF_HeroSkillEffects::DataEntry& row,
                                          const engine::Vector3& start,
                                          std::span<const engine::Vector3> targets);
