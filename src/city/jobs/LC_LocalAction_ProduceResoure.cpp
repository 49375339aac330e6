#include "city/jobs/LC_LocalAction_ProduceResoure.h"

#include "config/LC_DBHelper.h"
#include "config/cells/Building.h"
#include "engine/animation/Tweens.h"
#include "stores/city/AS_Building.h"

void LC_LocalAction_ProduceResoure::SetActionData(const Protocol::ST_LocalActionEntry_PB& kEntry) {
  LC_LocalAction_Base::SetActionData(kEntry);
  const auto building = Store<AS_Building>()->FindDataEntry(m_iBuildingID);
  if (!building) return;
  const auto* level = LC_DBHelper::Instance()->GetBuildingLevelUpEntry(building->m_iBuildingTypeID,
                                                                       building->m_iBuildingLevel);
  if (const int32_t type = cells::ProducedCash(level)) m_iCashType = type;
}

void LC_LocalAction_ProduceResoure::OnPlayFinished() {
  engine::Tweens::Call(3, {this, [this] { m_bIsPlaying = false; }});
}
