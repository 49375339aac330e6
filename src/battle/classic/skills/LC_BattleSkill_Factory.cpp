#include "battle/classic/skills/LC_BattleSkill_Factory.h"

#include "engine/codecs/Text.h"
#include "engine/core/Log.h"

engine::Ref<LC_BattleSkill_Base> LC_BattleSkill_Factory::CreateSkill(int32_t skillID,
                                                                     const engine::Vector3& position,
                                                                     const engine::Quaternion& rotation,
                                                                     bool isDefender) {
  const engine::Ref<LC_BattleSkill_Base> skill = CreateSkillByID(skillID);
  if (!skill) {
    engine::Log::Error(engine::Concat("技能类型错误, 未找到对应的类型 ,SkillID:", skillID));
    return nullptr;
  }
  skill->InitSkill(skillID, position, rotation, isDefender);
  skill->PlayFireSound();
  return skill;
}
