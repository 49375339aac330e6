#pragma once

#include "world/marches/TroopFigures.h"
#include "world/marches/TroopFire.h"

class LC_GlobalAction_Base;
class LC_WorldEntryBase;
class RD_WorldLineAttack;

// The troops of one march, as sprites behind the tip of its line: a block of rows for each type of unit. In
// an attack they walk into fire rows around the tip and shoot. The line makes it when the tip comes into
// view.
class ArmySquare : public engine::Object {
 public:
  enum class ArmyState { March = 0, MoveToPostion = 1, Fire = 2, GoBack = 3 };
  using Units = std::shared_ptr<Protocol::ST_UnitAsset_PB>;
  static constexpr float attackRange = 3;  // where the tip of an attack halts before its target

  ArmySquare(Units kUnits, engine::Transform* kNode, RD_WorldLineAttack* kLine, LC_WorldEntryBase* kMonster);

  void UpdateUnitPos(const LC_GlobalAction_Base& kAction);  // each frame
  // Moves the tip, within the time that is left; in a second once the fight has begun.
  void MoveToFirePos(const LC_GlobalAction_Base& kAction, const engine::Vector3& kLineEnd,
                     const engine::Vector3& kLineDir);
  bool m_HasAttackTarget() const;  // false for a mine that nobody holds
  // Both in each frame. A slain one falls once the troops no longer attack it.
  void SetMonster(LC_WorldEntryBase* kMonster);
  void SetMonsterDead() { m_bMonsterDead = true; }
  void SetState(ArmyState eState) { m_ArmyState = eState; }

  void Fire(int32_t iUnitID, const engine::SceneObject& kOrigin, const engine::Vector3& kTarget);
  void UpdateEffect() { m_kFire.UpdateEffect(); }
  void DisplayDamage(const engine::Vector3& kPosition, int32_t iAmount) const;  // one time in six
  void AddTitle(engine::Transform& kNode) const;

  void CloseDust() { TroopFigures::ReturnDust(m_kGfxDust); }
  void ClearSprites() { TroopFigures::Remove(m_kSpriteList); }  // the next update builds them again
  void ClearAll();

  static int32_t GetFirePositionRowNum(int32_t iRows);
  static int32_t GetDistanceFromCenter(int32_t iIndex, int32_t iCount) { return iIndex - iCount / 2; }

  bool m_LastHasAttackTarget = true;  // kept by the line

 private:
  struct Gun {  // the first sprite of a block fires for all
    engine::Ref<Rts_AnimationBase> sprite;
    float interval;
    float elapsed = 0;
  };

  void CreateArmy();
  void CreateRow(const CF_UnitConfig::DataEntry& kUnit, float fDistance, int32_t iRow, int32_t iSquareIndex,
                 int32_t iSquareRowIndex, int32_t iSquareTotalRow);
  SpriteColor GetSpriteColor() const;
  void _fightMonster();
  void _endFight();
  void MoveForward();
  // The fire row of a sprite, from -2 ahead of the tip, and its place in that row, from the middle.
  std::pair<int32_t, int32_t> _fireSlot(const Rts_AnimationBase& kSprite) const;
  engine::Vector3 GetFirePositon(const Rts_AnimationBase& kSprite) const;
  void FireAll();
  void LineFire(const Rts_AnimationBase& kSprite);

  engine::Ref<engine::Transform> m_kNode;
  engine::Ref<RD_WorldLineAttack> m_kLine;
  Units m_kUnits;
  engine::Ref<LC_WorldEntryBase> m_kAttackingMonster;
  bool m_bFights = false;  // that monster
  bool m_bMonsterDead = false;
  ArmyState m_ArmyState = ArmyState::March;

  TroopFigures::Figures m_kSpriteList;
  std::map<int32_t, int32_t> m_kNewUnitRowMap;  // the first fire row of each unit id
  std::vector<Gun> m_kGuns;
  engine::Ref<engine::SceneObject> m_kGfxDust;
  TroopFire m_kFire{{UT_PrefabPoolManager::PrefabType::PT_GFX_WORLD, 0.1f, 0.3f, true}};
};
