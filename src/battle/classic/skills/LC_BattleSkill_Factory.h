#pragma once

#include "battle/classic/skills/LC_BattleSkill_Base.h"

struct LC_BattleSkill_Factory {
  // A skill that has been started. Null, with an error in the log, for an id that stands for no kind.
  static engine::Ref<LC_BattleSkill_Base> CreateSkill(int32_t skillID, const engine::Vector3& position,
                                                      const engine::Quaternion& rotation, bool isDefender);

 private:
  // No id stands for a kind.
  static engine::Ref<LC_BattleSkill_Base> CreateSkillByID(int32_t /*skillID*/) { return nullptr; }
};
