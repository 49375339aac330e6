#include <algorithm>
#include <limits>

#include "app/log/GS_GameLog.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "util/UT_Helper.h"

namespace {

using Unit = CF_UnitConfig::DataEntry;

const Unit* FindUnit(int64_t id) {
  return LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(static_cast<int32_t>(id));
}

// Groups of three numbers: so many figures, from so many troops to so many.
std::string_view FiguresOf(const Unit& unit, std::string_view column) {
  if (column == "BattleUnitNum") return unit.RTSUnitNum;
  if (column == "CollectNumber") return unit.CollectNumber;
  if (column == "DisplayNumber") return unit.DisplayNumber;
  if (column == "MarchNumber") return unit.MarchNumber;
  return unit.BattleUnitNum;
}

int32_t Held(int64_t force) {
  return static_cast<int32_t>(
      std::clamp<int64_t>(force, std::numeric_limits<int32_t>::min(), std::numeric_limits<int32_t>::max()));
}

}  // namespace

int32_t UT_Helper::GetUnitDisplayNum(int32_t unitID, uint64_t num, std::string_view typeParam) {
  const Unit* unit = FindUnit(unitID);
  if (!unit) {
    GS_GameLog::Log(engine::Concat("Unit config id not found ", unitID));
    return 0;
  }
  const std::string cell = engine::ReplaceAll(FiguresOf(*unit, typeParam), "|", " ");
  if (cell.empty()) return 0;
  const auto parts = engine::Split(cell, ' ');
  if (parts.size() % 3 != 0)
    throw std::invalid_argument("\"" + cell + "\" doesn't consist of groups of three numbers");

  int32_t figures = 0;
  bool isAbove = false;  // the last group
  for (size_t i = 0; i < parts.size(); i += 3) {
    figures = engine::ParseNumber<int32_t>(parts[i]);
    const uint64_t lowest = engine::ParseNumber<uint32_t>(parts[i + 1]);
    const auto highest = engine::ParseNumber<uint64_t>(parts[i + 2]);
    if (lowest <= num && num <= highest) return figures;
    isAbove = num > lowest && num > highest;
  }
  return isAbove ? figures : 0;
}

int32_t UT_Helper::GetGroupType(int32_t id) {
  const Unit* unit = FindUnit(id);
  return unit ? unit->UnitPosType : 0;
}

int32_t UT_Helper::GetBattleForce(const Protocol::ST_Unit_PB& unit) {
  const Unit* kind = FindUnit(unit.unitid);
  if (!kind) return 0;
  const auto count = std::min<uint64_t>(unit.unitnum, std::numeric_limits<uint32_t>::max());
  return Held(static_cast<int64_t>(count) * kind->Power);
}

int32_t UT_Helper::GetListBattleForce(const Messages<Protocol::ST_Unit_PB>& units) {
  int64_t force = 0;
  for (const auto& unit : units) force += GetBattleForce(*unit);
  return Held(force);
}

UT_Helper::Messages<Protocol::ST_Vector2Int_PB> UT_Helper::GetHeroOpenProperty(
    const Messages<Protocol::ST_Vector2Int_PB>& kOpenProperty, int32_t iLevel) {
  Messages<Protocol::ST_Vector2Int_PB> open;
  std::ranges::copy_if(kOpenProperty, std::back_inserter(open),
                       [=](const auto& property) { return property->Y <= iLevel; });
  return open;
}
