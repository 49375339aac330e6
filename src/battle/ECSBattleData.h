#pragma once

#include <cstdint>
#include <memory>

#include "engine/core/Singletons.h"

namespace Protocol {
struct ST_BattleInfo_PB;
struct ST_Vector4IntList_PB;
}  // namespace Protocol

// The battle that is shown: what the server has reported of it.
class ECSBattleData {
 public:
  static ECSBattleData* Instance() { return engine::PerGame<ECSBattleData>(); }

  void Clear() { *this = {}; }
  // False for a missing report.
  bool UpdateAssetData(std::shared_ptr<Protocol::ST_BattleInfo_PB> kPB);
  // The result of a stage.
  void SavePvEData(int32_t mapID, bool isWin, std::shared_ptr<Protocol::ST_Vector4IntList_PB> reward,
                   int32_t star);

  bool IsPvE = false;
  bool IsAtkWin = false;
  bool HasWallInThisBattle = false;
  int32_t m_iMapID = 0;
  int32_t m_iStar = 0;
  std::shared_ptr<Protocol::ST_Vector4IntList_PB> m_kRewards;
  std::shared_ptr<Protocol::ST_BattleInfo_PB> m_kReport;
};
