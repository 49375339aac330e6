/*
 * Takes over the city's events and the unlocked plots from an answer, then works out which plots
 * can be tapped and which of them comes next. The order of the steps counts: _findNextPlot reads
 * the tapableList that _findTapablePlots has just rebuilt, and both rely on the new
 * UnlockLandIDList. Without a value, the former lists and results stay as they were.
 */
#include "stores/city/AS_MainCityEvent.h"

#include <algorithm>

#include "config/LC_DBManager.h"
#include "config/cells/Map.h"
#include "stores/StoreValue.h"

bool AS_MainCityEvent::_takeAnswer(const NW_DataForm& form) {
  const auto value = TakeValue<Protocol::ST_MainCityEventAsset_PB>(form, "as_main_city_event");
  if (!value) return false;
  randomEventList = std::move(value->randomEventList);
  staticEventList = std::move(value->staticEventList);
  UnlockLandIDList = std::move(value->unlockLandIDList);
  _findTapablePlots();
  _findNextPlot();
  return true;
}

// Whether one lies right beside the other, edge to edge.
static bool Touches(const RectInt& plot, const RectInt& other) {
  // With a width of 4 and the same y, a plot at x 10 touches others at x 6 and x 14. One that is
  // shifted along the shared edge doesn't count.
  return (std::abs(other.x - plot.x) == plot.width && other.y == plot.y) ||
         (std::abs(other.y - plot.y) == plot.height && other.x == plot.x);
}

// Those that are open from the start, and those that an unlocked plot names and touches.
void AS_MainCityEvent::_findTapablePlots() {
  const CF_Initialization& table = *LC_DBManager::Instance()->m_kCSVInitialization;
  tapableList.clear();
  for (const auto& row : table.m_kDataEntryTable)
    if (row.Visible == 1) tapableList.push_back(static_cast<uint64_t>(row.ID));

  std::vector<const CF_Initialization::DataEntry*> unlocked;
  std::vector<RectInt> areas;
  for (const uint64_t id : UnlockLandIDList) {
    // The ids have 64 bits but the table's keys 32; without the range check, the cast could turn a
    // large id into that of another row.
    const auto* row = std::in_range<int32_t>(id) ? table.GetEntryPtr(static_cast<int32_t>(id)) : nullptr;
    const RectInt area = cells::EventArea(row);
    if (area == RectInt()) continue;
    unlocked.push_back(row);
    areas.push_back(area);
  }
  for (const auto* row : unlocked)
    for (const int32_t id : cells::TapableEvents(row)) {
      const auto* candidate = table.GetEntryPtr(id);
      // A plot may be open from the start or be named by several unlocked ones; this keeps it from
      // being listed twice.
      if (!candidate || std::ranges::find(tapableList, static_cast<uint64_t>(id)) != tapableList.end())
        continue;
      const RectInt area = cells::EventArea(candidate);
      // The neighbour may be any unlocked plot that has an area, not just the one that names this
      // candidate.
      if (area != RectInt() &&
          std::ranges::any_of(areas, [&](const RectInt& other) { return Touches(area, other); }))
        tapableList.push_back(static_cast<uint64_t>(id));
    }
}

void AS_MainCityEvent::_findNextPlot() {
  // Starting at the highest number lets std::min find the lowest id, and leaves "none" when each
  // tapable plot is unlocked. With 3, 5 and 8 tapable and 3 unlocked, the result is 5.
  m_kCurrentInitializationID = UINT64_MAX;
  for (const uint64_t id : tapableList)
    if (std::ranges::find(UnlockLandIDList, id) == UnlockLandIDList.end())
      m_kCurrentInitializationID = std::min(m_kCurrentInitializationID, id);
}
