#pragma once

#include "world/marches/ArmySquare.h"
#include "world/marches/RD_WorldLineBase.h"

class UI_ZireraIcon;

// The line of every march with troops; they are shown while its tip is within the polled window.
class RD_WorldLineAttack : public RD_WorldLineBase {
 public:
  static bool IsAttackType(Protocol::ActionType eType);
  // At its target, as an attack or as troops that have settled there after one.
  static bool IsAttacking(const Action& kAction);
  bool IsAttacking() const;
  static LC_WorldEntryBase* GetAttackingMonster(const Action& kAction);  // null for other targets
  static bool IsMonsterDead(const Action& kAction);
  // Whether it is an attack on a city that concerns the player or his allies.
  static bool ShowZireraIcon(const Action& kAction);

  void SetLinePos(int32_t iStartTile, int32_t iEndTile, int32_t iStartScope, int32_t iEndScope,
                  Units kUnits) override;
  void DeleteWorldLine() override;
  void OnZireraBegin(int32_t iTileID) override;
  void OnZireraEnd(int32_t) override { m_bZireraBegin = false; }

  engine::Ref<UI_ZireraIcon> m_kZireraIcon;  // is finished when the troops leave

 private:
  void OnBeginUpdate(Action& kAction) override;
  void OnUpdateMarch(Action& kAction) override;
  void OnEnterWorking(Action& kAction) override;
  void OnUpdateWorking(Action& kAction) override;
  void OnEnterBack(Action& kAction) override;
  void OnUpdateBack(Action& kAction) override;
  void OnUpdate(Action& kAction) override;

  void _dropSquare();
  void HideZirera();

  engine::Owned<ArmySquare> m_kMyArmySqure;
  bool m_bZireraBegin = false;
  bool m_kMarchIsDirty = false;  // the square must aim the tip anew
};
void Describe(engine::Class<RD_WorldLineAttack>& type);
