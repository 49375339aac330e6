#pragma once

#include "engine/core/Object.h"
#include "engine/core/OrderedMap.h"

class LC_BattleSkill_Base;

// The hero skills of a battle that haven't ended yet, by a key that the owner chooses.
class RunningSkills {
 public:
  void Number(LC_BattleSkill_Base& skill);  // gives it the next running number
  void Set(int32_t key, LC_BattleSkill_Base* skill);
  engine::Ref<LC_BattleSkill_Base> Find(int32_t key) const;
  void Remove(int32_t key) { m_kSkills.Remove(key); }

  // Steps all, and then ends and drops those that are over.
  void Step(double processTime);
  void EndAll();

 private:
  engine::OrderedMap<int32_t, engine::Ref<LC_BattleSkill_Base>> m_kSkills;
  int32_t CurrentSkillID = 100;
};
