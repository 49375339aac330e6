#include "battle/classic/skills/RunningSkills.h"

#include "battle/classic/skills/LC_BattleSkill_Base.h"

void RunningSkills::Number(LC_BattleSkill_Base& skill) {
  skill.SetID(CurrentSkillID++);
}

void RunningSkills::Set(int32_t key, LC_BattleSkill_Base* skill) {
  m_kSkills.Set(key, skill);
}

engine::Ref<LC_BattleSkill_Base> RunningSkills::Find(int32_t key) const {
  const auto* skill = m_kSkills.Find(key);
  return skill ? *skill : nullptr;
}

void RunningSkills::Step(double processTime) {
  for (const auto& [key, skill] : m_kSkills)
    if (skill) skill->UpdateRound(processTime);
  for (const auto [key, skill] : m_kSkills) {
    if (skill && !skill->IsEnd()) continue;
    m_kSkills.Remove(key);
    if (skill) skill->OnEndFire();
  }
}

void RunningSkills::EndAll() {
  for (const auto& [key, skill] : std::exchange(m_kSkills, {}))
    if (skill) skill->OnEndFire();
}
