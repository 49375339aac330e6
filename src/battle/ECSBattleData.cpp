#include "battle/ECSBattleData.h"

#include "protocol/Battle.h"

bool ECSBattleData::UpdateAssetData(std::shared_ptr<Protocol::ST_BattleInfo_PB> kPB) {
  if (!kPB) return false;
  m_kReport = std::move(kPB);
  const auto& defender = m_kReport->defSimpleStartInfo;
  HasWallInThisBattle = defender && defender->startWallHp > 0;
  return true;
}

void ECSBattleData::SavePvEData(int32_t mapID, bool isWin,
                                std::shared_ptr<Protocol::ST_Vector4IntList_PB> reward, int32_t star) {
  IsPvE = true;
  IsAtkWin = isWin;
  m_iMapID = mapID;
  m_iStar = star;
  m_kRewards = std::move(reward);
}
