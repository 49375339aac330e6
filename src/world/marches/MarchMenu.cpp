#include "world/marches/MarchMenu.h"

#include "world/marches/LC_GlobalAction_Base.h"

using Protocol::ActionType;
using enum Protocol::ActionType;

static std::vector<int32_t> Actions(const LC_GlobalAction_Base& march, bool hasDetails, ActionType recall) {
  std::vector<int32_t> actions;
  const auto offer = [&](ActionType action) { actions.push_back(static_cast<int32_t>(action)); };
  if (hasDetails) offer(AT_MISC_MINE_INFO);
  if (march.m_eActionStage != Protocol::MapStageType::MST_BACK) offer(recall);
  offer(AT_MISC_SPEEDUP_ITEM);
  return actions;
}

std::vector<int32_t> ActionsAtTroops(const LC_GlobalAction_Base& march) {
  const ActionType type = march.m_eActionType;
  return Actions(march, type != AT_WORLDMAP_TRANSPORT && type != AT_WORLDMAP_SPY,
                 type == AT_WORLDMAP_MASS ? AT_MISC_CANCEL_MASS : AT_MISC_RECALL);
}

std::vector<int32_t> ActionsAtRow(const LC_GlobalAction_Base& march) {
  return Actions(march, march.m_eActionType != AT_WORLDMAP_SPY, AT_MISC_RECALL);
}
