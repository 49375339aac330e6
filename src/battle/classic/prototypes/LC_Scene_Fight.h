#pragma once

#include "app/scenes/LC_SceneBase.h"
#include "engine/core/OrderedMap.h"

class LC_Unit_Base;
namespace Protocol {
struct ST_BattleInfo_PB;
}

// An early scene for the battle report of a mail. It builds no armies and plays no rounds; the vehicles that
// stand in it report their hits to it. It has the scene type of LC_RTSBattleManager, so only one of the two
// can be loaded.
class EarlyBattleScene : public LC_SceneBase {
 public:
  enum class StageType { ST_WAIT_FIGHT = 0, ST_FIGHTING = 1, ST_FIGHT_END = 2 };
  struct UnitEntry {
    int32_t m_iUnitLeftCount = 0, m_iUnitShowCount = 0;
    engine::Ref<LC_Unit_Base> m_kUnit;
  };
  using UnitsMap = engine::OrderedMap<int32_t, UnitEntry>;  // by unit type

  void OnInit() override;
  void ShowScene() override;  // asks the server for a report that isn't here, and goes without it
  void HideScene() override;

  StageType CurrentStageType() const { return m_eCurrentStageType; }
  void StartPlayBack(std::shared_ptr<Protocol::ST_BattleInfo_PB> report);
  // The count that is shown catches up with the one that is left. Side 0 is A.
  void NotifyUnitBeHit(int32_t unitTypeID, int32_t factionIndex);
  void CreateArmy() {}
  engine::Ref<engine::SceneObject> CreateUnit(const std::string& name);

  std::shared_ptr<Protocol::ST_BattleInfo_PB> m_kBattleInfoPB;
  UnitsMap m_kUnitsMap_FactionA, m_kUnitsMap_FactionB;
  int32_t m_iCurrentRound = 0;
  double m_fCurrentRoundStartTime = 0;

 private:
  void OnCreated() override { m_eSceneType = SceneType::ST_FIGHT_SAND; }
  void OnDisabled() override;
  void _setStage(StageType stage);

  std::optional<float> m_fFormerShadowDistance;  // while the scene is shown
  StageType m_eCurrentStageType = StageType::ST_FIGHT_END;
};

class LC_Scene_Fight : public EarlyBattleScene {
 public:
  void SetRound(int32_t round);  // only ever a later one
};
void Describe(engine::Class<LC_Scene_Fight>& type);

// Its twin, to which no vehicle reports.
class LC_Scene_BattleReplay : public EarlyBattleScene {
 public:
  bool IsRoundOver() const;
};
void Describe(engine::Class<LC_Scene_BattleReplay>& type);
