/*
 * Keeps the hero skills of a replay running: AddSkill files them by SkillID, OnStep moves them on
 * to the current process time, and End or _RemoveSkill takes them out. The report and the script's
 * place in it are merely stored.
 */
#include "battle/classic/scenes/LC_BattleRecordReplay.h"

#include "app/time/UT_TimeManager.h"
#include "battle/classic/skills/LC_BattleSkill_Base.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"

void LC_BattleRecordReplay::ReplayBattle(std::shared_ptr<Protocol::ST_BattleInfo_PB> kBattleInfoPB) {
  if (kBattleInfoPB) m_kBattleInfoPB = std::move(kBattleInfoPB);
}

void LC_BattleRecordReplay::PrintBattleString() const {
  engine::Log::Info(sb);
}

void LC_BattleRecordReplay::AddSkill(LC_BattleSkill_Base* skillBase) {
  m_RunningSkill.Number(*skillBase);
  m_RunningSkill.Set(skillBase->SkillID(), skillBase);
}

engine::Ref<LC_BattleSkill_Base> LC_BattleRecordReplay::FindSkill(uint32_t skillID) const {
  return m_RunningSkill.Find(static_cast<int32_t>(skillID));
}

// The id alone decides, whichever object is filed under it.
void LC_BattleRecordReplay::_RemoveSkill(const LC_BattleSkill_Base* skillBase) {
  m_RunningSkill.Remove(skillBase->SkillID());
}

void LC_BattleRecordReplay::OnStep() {
  m_RunningSkill.Step(UT_TimeManager::Instance()->GetProcessTime());
}

void Describe(engine::Class<LC_BattleRecordReplay>& type) {
  type.Base<engine::Behaviour>();
}
