/*
 * Reads event areas, tappable neighbours, camera limits and mine settings out of table cells. A
 * missing row is answered before any parsing. EventArea alone catches std::invalid_argument: it
 * reports the cell and goes on with zeros, while the other readers leave an exception to their
 * caller.
 */
#include "config/cells/Map.h"

#include <algorithm>

#include "config/LC_DBManager.h"
#include "config/cells/Malformed.h"
#include "util/UT_Helper.h"
#include "util/UT_Math.h"

namespace cells {

RectInt EventArea(const CF_Initialization::DataEntry* event) {
  if (!event) return {};
  try {
    const auto area = UT_Helper::ParseVectorInt4Parameter(event->POINT);
    return {area->X, area->Y, area->Z, area->W};
  } catch (const std::invalid_argument&) {
    ReportMalformed(event->POINT);
    return {};
  }
}

std::vector<int32_t> TapableEvents(const CF_Initialization::DataEntry* event) {
  // An empty cell means no events and never reaches the parser.
  return event && !event->Tapable.empty() ? UT_Helper::ParseIntList(event->Tapable, ',')
                                          : std::vector<int32_t>();
}

std::optional<CameraBounds> CityCameraBounds() {
  const auto* row = LC_DBManager::Instance()->m_kCSVInitialization->GetEntryPtr(3000001);
  if (!row) return {};
  const auto bounds = UT_Helper::ParseVectorInt4Parameter(row->OldCameraLock);
  return CameraBounds{bounds->X, bounds->Y, bounds->Z, bounds->W};
}

Mine MineOf(const CF_WorldEntryConfig::DataEntry* entry) {
  if (!entry) return {};
  const auto settings = UT_Helper::ParseParameterDic(entry->EntryConfig);
  const auto number = [&](const char* key, int32_t low) {
    const std::string* value = settings.Find(key);
    // A missing key counts as 0 before the clamp, so "playernum" then becomes 1 and "star" stays
    // 0. A star value of 5 becomes 3.
    return std::clamp(value ? UT_Math::ParseInt(*value) : 0, low, 3);
  };
  return {number("star", 0), number("playernum", 1)};
}

}  // namespace cells
