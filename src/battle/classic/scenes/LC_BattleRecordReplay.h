#pragma once

#include <queue>

#include "battle/classic/skills/RunningSkills.h"
#include "engine/scene/Behaviour.h"

namespace Protocol {
struct ST_BattleInfo_PB;
}

// Sits beside LC_BattleManager and runs the hero skills of the replay. It also keeps the report and the place
// in it for whoever drives the replay.
class LC_BattleRecordReplay : public engine::Behaviour {
 public:
  struct SkillInfo {
    int32_t iSkillID = 0;
    bool bDenfense = false;  // cast by the defender
  };

  void ReplayBattle(std::shared_ptr<Protocol::ST_BattleInfo_PB> kBattleInfoPB);  // null keeps the former one
  void Reset() { iCurSecond = iCurRound = 0; }
  void Begin() { isBegin = true; }
  void Pause() { isBegin = false; }
  void End() { m_RunningSkill.EndAll(); }
  void PrintBattleString() const;

  // In place of one with the same skill id, which is dropped without being ended.
  void AddSkill(LC_BattleSkill_Base* skillBase);
  engine::Ref<LC_BattleSkill_Base> FindSkill(uint32_t skillID) const;
  void _RemoveSkill(const LC_BattleSkill_Base* skillBase);

  std::shared_ptr<Protocol::ST_BattleInfo_PB> m_kBattleInfoPB;
  bool isBegin = false;
  int32_t iCurSecond = 0, iCurRound = 0;
  std::queue<SkillInfo> m_kSkillInfos;  // still to be cast
  std::string sb;                       // the replay in words

 private:
  void OnStep() override;

  RunningSkills m_RunningSkill;  // by skill id
};
void Describe(engine::Class<LC_BattleRecordReplay>& type);
