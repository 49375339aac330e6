#pragma once

#include "engine/effects/Ribbons.h"
#include "engine/scene/Behaviour.h"
#include "protocol/March.h"

class LC_GlobalAction_Base;

// The line of a march on the world map, with a tip that travels along it; the kinds put figures on the tip.
// Its template has a line renderer, and the tip as its first child.
class RD_WorldLineBase : public engine::Behaviour {
 public:
  using Action = LC_GlobalAction_Base;
  using Units = std::shared_ptr<Protocol::ST_UnitAsset_PB>;

  // From its pool; null when that has none.
  static engine::Ref<RD_WorldLineBase> CreateWorldLine(Action* kAction);
  // Green for the player's, blue for an ally's, red for one against them, else white.
  static engine::Color GetLineColor(const Action& kAction);

  virtual void SetLinePos(int32_t iStartTile, int32_t iEndTile, int32_t iStartScope, int32_t iEndScope,
                          Units kUnits);
  void UpdateData(Action* kAction);  // each frame while it is in sight
  virtual void DeleteWorldLine();

  // A fight at a tile is shown; it takes the place of what stands there.
  virtual void OnZireraBegin(int32_t /*iTileID*/) {}
  virtual void OnZireraEnd(int32_t /*iTileID*/) {}

  const engine::Vector3& GetLinePos_Start() const { return m_kLinePos_Start; }
  const engine::Vector3& GetLinePos_End() const { return m_kLinePos_End; }
  uint64_t GetTargetActionID() const { return m_lGlobalActionID; }
  int32_t GetUnitAngle() const;

  engine::Ref<engine::Transform> m_kTip;
  uint64_t m_lUserID = 0;
  uint64_t m_lGlobalActionID = 0;

 protected:
  virtual void OnBeginUpdate(Action&) {}
  virtual void OnEnterMarch(Action& kAction);
  virtual void OnUpdateMarch(Action& kAction);
  virtual void OnEnterWorking(Action&) {}
  virtual void OnUpdateWorking(Action&) {}
  virtual void OnEnterBack(Action& kAction);
  virtual void OnUpdateBack(Action& kAction);
  virtual void OnUpdate(Action&) {}

  void _show(bool bShow);  // line and tip
  // Whether the tip must be sent to its goal anew: once in each stage and after each entry that changes its
  // length, and when the tip would come too late, as after the computer has slept.
  bool _takeRemainTime(const Action& kAction);
  bool _isTipInView() const;

  int32_t m_iStartTile = 0, m_iEndTile = 0;
  engine::Vector3 m_kLinePos_Start, m_kLinePos_End, m_kLineDir;
  Units m_kUnitAsset;
  Protocol::MapStageType eStage{};  // at the last update; 0 before the first
  Protocol::ActionType m_eActionType{};

 private:
  friend void Describe(engine::Class<RD_WorldLineBase>& type);

  // From its start to its target, as if it had just come from its pool.
  void _layFor(const Action& kAction);
  void _setPoints();
  void _paint(const Action& kAction);
  void CalcSpeed(const Action& kAction);
  void OnSpeedChanged(float fSpeed);

  engine::Ref<engine::LineRenderer> m_kBatchLine;
  float m_kLineSpeed = -0.1f;
  float m_fLineLength = 0;
  int32_t m_fActionRemainTime = 0;
  bool m_bInUse = false;
};
