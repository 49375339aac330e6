#pragma once

#include <vector>

#include "config/Tables.h"
#include "stores/AS_Base.h"

namespace Protocol {
struct ST_EquipBasic;
struct ST_MaterialBase;
struct ST_Vector4Int_PB;
struct ST_WearEquip;
}  // namespace Protocol

// What the commander wears, by positions 1 to 8, and the equipment and materials in stock.
class AS_Equipment : public AS_Base {
 public:
  bool CheckPosEquiped(int32_t position) const;
  // Whether there is something in stock that the player may put there.
  bool CheckPosHaveEquipCanWear(int32_t position) const;

  // Looks anew whether a piece can be raised to its next quality.
  void CheckHaveEquipCanLevelUp();
  bool m_bShowEquipLevelUpTips = false;

  std::vector<uint32_t> m_kUnLockPosList;
  std::vector<std::shared_ptr<Protocol::ST_WearEquip>> m_kWearEquipList;
  std::vector<std::shared_ptr<Protocol::ST_EquipBasic>> m_kHaveEquipList;
  std::vector<std::shared_ptr<Protocol::ST_MaterialBase>> m_kHaveMaterialList;

  void ReUse() override;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  using Row = CF_Equipment::DataEntry;

  // Whether the player has what making or converting a piece takes.
  bool CanCompose(const Row& equipment) const;
  bool CanConvert(const Row& equipment) const;
  int32_t EquipmentCount(int32_t id) const;
  int32_t MaterialCount(int32_t id) const;
  // Of all grades of the material, counted in pieces of the first.
  double FirstGradeCount(int32_t id) const;

  int32_t m_iCommanderVersion = 0;  // of what is worn; the base's is that of the stock
};
