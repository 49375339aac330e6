/*
 * Collects a building's jobs of one type in a list that the caller provides.
 */
#include "stores/AS_LocalAction.h"

void AS_LocalAction::GetActionBySlotIDAndActionType(int32_t iSlotBuildID,
                                                    Protocol::ActionType eTargetActionType,
                                                    ActionList& kList) const {
  // Former contents go even when no job fits.
  kList.clear();
  for (const auto& action : m_kActions)
    if (action->m_iBuildingID == iSlotBuildID && action->m_eActionType == eTargetActionType)
      kList.push_back(action);
}
