#include "config/cells/Player.h"

#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "util/UT_Math.h"

namespace cells {

int32_t CommanderLevel(uint64_t experience, int32_t present) {
  for (const auto& level : LC_DBManager::Instance()->m_kCSVCommandLevelUp->m_kDataEntryTable) {
    present = level.CommanderLevel;
    if (level.NeedEXP > 0 && static_cast<uint64_t>(level.NeedEXP) > experience) break;
  }
  return present;
}

UT_Helper::Messages<Protocol::ST_Vector4Int_PB> ComposeCost(const CF_Equipment::DataEntry* equipment) {
  if (!equipment) return {};
  const auto entries = UT_Helper::ParseParameterDic(equipment->ComposeParam);
  const std::string* cost = entries.Find("Compose");
  return cost ? UT_Helper::ParseVectorInt4List(*cost) : UT_Helper::Messages<Protocol::ST_Vector4Int_PB>();
}

int32_t MaterialWorth(const CF_Equipment::DataEntry* material) {
  return material ? UT_Helper::ParseVectorInt4List(material->Convertion)[0]->W : 0;
}

const CF_LeagueRight::DataEntry* LeagueRight(int32_t memberLevel) {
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
