#pragma once

#include <memory>
#include <vector>

#include "city/jobs/LC_LocalAction_Base.h"
#include "stores/AS_Base.h"

// The timed jobs in the player's city.
class AS_LocalAction : public AS_Base {
 public:
  using ActionList = std::vector<std::shared_ptr<LC_LocalAction_Base>>;

  void ReUse() override { m_kActions.clear(); }
  // Called in each frame; lets the jobs go on.
  void UpdateAsset() {}

  // Fills the caller's list with a building's jobs of that type.
  void GetActionBySlotIDAndActionType(int32_t iSlotBuildID, Protocol::ActionType eTargetActionType,
                                      ActionList& kList) const;

  ActionList m_kActions;
};
