/*
 * Works out levels, costs, alliance rights and stage numbers from table rows. Both cost readers go
 * through ReadCosts, which passes each part between '|' to ReadCost; a bad part becomes a zero
 * cost, so those after it keep their positions. MaterialWorth builds on ConvertCost, and both
 * permission checks on LeagueRight, where a missing row means no permission.
 */
#include "config/cells/Player.h"

#include "config/LC_DBManager.h"
#include "config/cells/Malformed.h"
#include "engine/codecs/Text.h"
#include "util/UT_Helper.h"
#include "util/UT_Math.h"

namespace cells {

int32_t CommanderLevel(uint64_t experience, int32_t present) {
  // Relies on the rows being in rising order of level. If levels 1, 2 and 3 need 100, 300 and 0,
  // then 150 experience stops at level 2, and 300 passes it and ends at 3. A need of 0 or less
  // never stops the walk; testing that first also keeps a negative need from becoming huge in the
  // cast.
  for (const auto& level : LC_DBManager::Instance()->m_kCSVCommandLevelUp->m_kDataEntryTable) {
    present = level.CommanderLevel;
    if (level.NeedEXP > 0 && static_cast<uint64_t>(level.NeedEXP) > experience) break;
  }
  return present;
}

static EquipmentCost ReadCost(std::string_view text) {
  if (text.empty()) return {};
  // "1 20 0 5" gives kind 1, id 20 and count 5. The third part has to be there but isn't read.
  if (const auto parts = engine::Split(text, ' '); parts.size() == 4) {
    const auto kind = engine::ReadNumber<int32_t>(parts[0]), id = engine::ReadNumber<int32_t>(parts[1]);
    const auto count = engine::ReadNumber<double>(parts[3]);
    if (kind && id && count) return {*kind, *id, *count};
  }
  ReportMalformed(text);
  return {};
}

static std::vector<EquipmentCost> ReadCosts(std::string_view cell) {
  std::vector<EquipmentCost> costs;
  for (const std::string_view cost : engine::Split(cell, '|')) costs.push_back(ReadCost(cost));
  return costs;
}

std::vector<EquipmentCost> ComposeCost(const CF_Equipment::DataEntry* equipment) {
  if (!equipment) return {};
  const auto entries = UT_Helper::ParseParameterDic(equipment->ComposeParam);
  const std::string* cost = entries.Find("Compose");
  return cost ? ReadCosts(*cost) : std::vector<EquipmentCost>();
}

std::vector<EquipmentCost> ConvertCost(const CF_Equipment::DataEntry* equipment) {
  return equipment ? ReadCosts(equipment->Convertion) : std::vector<EquipmentCost>();
}

double MaterialWorth(const CF_Equipment::DataEntry* material) {
  return material ? ConvertCost(material).front().count : 0;
}

const CF_LeagueRight::DataEntry* LeagueRight(int32_t memberLevel) {
  // Row ids are one above member levels: level 0 has row 1.
  return LC_DBManager::Instance()->m_kCSVLeagueRight->GetEntryPtr(memberLevel + 1);
}

bool MayShowAllies(int32_t memberLevel) {
  const auto* right = LeagueRight(memberLevel);
  return right && right->ViewDistribution == 1;
}

bool HandlesApplications(int32_t memberLevel) {
  const auto* right = LeagueRight(memberLevel);
  return right && right->WhetherApply > 0;
}

Chapter ChapterOf(const CF_MapList::DataEntry* stage) {
  // SceneID 203 is chapter 4 (3 + 1) of difficulty 2.
  return stage ? Chapter{stage->SceneID % 100 + 1, stage->SceneID / 100} : Chapter();
}

std::vector<int32_t> BoxThresholds(std::string_view cell) {
  std::vector<int32_t> thresholds;
  if (!cell.empty())
    for (const std::string_view box : engine::Split(cell, '|'))
      thresholds.push_back(UT_Math::ParseInt(box.substr(0, box.find(' '))));
  return thresholds;
}

}  // namespace cells
