#pragma once

#include "world/marches/TroopFigures.h"
#include "world/marches/TroopFire.h"

// One side of a fight on a tile: a sprite for each type of unit, with its count below. The attackers are
// blue; the two sides stand at opposite corners and fire at the tile.
// Nothing in the client uses it: each march shows its own troops (ArmySquare).
class ZiReraSquare {
 public:
  ZiReraSquare(const Protocol::ST_UnitAsset_PB& kUnits, SpriteColor eColor, int32_t iWorldTile);

  void FireAll();  // each frame
  void DisplayDamage(const Protocol::ST_UnitAsset_PB& kLosses);
  void DisplayAddUnit(const Protocol::ST_UnitAsset_PB& kAdditions) const;
  void UpdateNum() const;
  void ClearAll();

 private:
  struct Troop {
    int32_t unitID;
    int32_t count;
    engine::Ref<Rts_AnimationBase> sprite;
    engine::Ref<UI_UnitNum> label;
  };

  engine::Vector3 GetUnitPos(int32_t iUnitType) const;
  void _addTroop(int32_t iUnitType, const TroopFigures::Group& kGroup, SpriteColor eColor);

  engine::Vector3 m_kTarget;
  engine::Ref<engine::SceneObject> m_kNode;
  std::map<int32_t, Troop> m_kTroops;  // by type
  float m_fTickTime = 0;               // since the last volley
  TroopFire m_kFire{{UT_PrefabPoolManager::PrefabType::PT_GFX, 2, 2, false}};
};
