/*
 * Files the warnings of an answer by their gActionID, and raises OnDataChange once both the type
 * and the map are new.
 */
#include "stores/world/AS_Radar.h"

#include "protocol/Lists.h"
#include "stores/StoreValue.h"

bool AS_Radar::_takeAnswer(const NW_DataForm& form) {
  const auto value = TakeValue<Protocol::ST_RadarAsset_PB>(form, "as_radar");
  if (!value) return false;
  warningType = static_cast<int32_t>(value->warningType);
  WarningReprotDic = Protocol::FileBy(&Protocol::ST_BaseEarlyWarningReport_PB::gActionID, value->radarList);
  OnDataChange.RaiseGuarded();
  return true;
}
