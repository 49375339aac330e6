#include "world/entries/LC_WorldEntryBase.h"

#include "config/LC_DBHelper.h"
#include "engine/core/Class.h"
#include "engine/scene/Transform.h"
#include "protocol/WorldEntries.h"
#include "util/LC_Helper.h"

void LC_WorldEntryBase::ResetPosition(int32_t tileID) {
  GetTransform().SetLocalPosition(LC_Helper::GetWorldTilePosition(tileID));
}

void LC_WorldEntryBase::UnInit() {
  m_kSimpleData = nullptr;
  m_kDetailData = nullptr;
  m_kWorldEntryConfig = nullptr;
  m_bIsSelected = m_bPositionLock = false;
}

void LC_WorldEntryBase::RefreshSimpleData(
    const std::shared_ptr<Protocol::ST_WorldDataSimpleInfo_PB>& kSimple) {
  m_kSimpleData = kSimple;
  m_kWorldEntryConfig = LC_DBHelper::Instance()->GetWorldEntryLevelUpEntryBySimpleData(*kSimple);
  if (!m_bPositionLock) ResetPosition(kSimple->tileId);
}

void LC_WorldEntryBase::RefreshDetailData(
    const std::shared_ptr<Protocol::ST_WorldDataDetailInfo_PB>& kDetail) {
  m_kDetailData = kDetail;
}

bool LC_WorldEntryBase::CheckTiledPosContain(int32_t iTileID) const {
  if (!m_kWorldEntryConfig) return false;
  const engine::Vector2 corner = LC_Helper::ComputeWorldTile2DPos2(m_kSimpleData->tileId);
  const engine::Rect footprint{corner.x, corner.y, static_cast<float>(m_kWorldEntryConfig->Width),
                               static_cast<float>(m_kWorldEntryConfig->Height)};
  return footprint.Contains(LC_Helper::ComputeWorldTile2DPos2(iTileID));
}

std::string LC_WorldEntryBase::GetChooseEffect() const {
  return m_kWorldEntryConfig ? std::string(m_kWorldEntryConfig->ChooseFX) : "";
}

void Describe(engine::Class<LC_WorldEntryBase>& type) {
  type.Base<engine::Behaviour>();
}
