#pragma once

#include <memory>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/core/Task.h"
#include "protocol/March.h"
#include "stores/AS_Base.h"

class LC_LocalAction_Base;
namespace Protocol {
struct ST_LocalActionAsset_PB;
}

// The timed jobs in the player's city. They start, change and end as the server tells; between that the store
// lets them go on, twenty in a frame.
class AS_LocalAction : public AS_Base {
 public:
  using ActionType = Protocol::ActionType;
  using Jobs = std::vector<engine::Ref<LC_LocalAction_Base>>;

  AS_LocalAction();
  ~AS_LocalAction() override;

  // Forgets the jobs; they don't end.
  void ReUse() override;
  // To be called in each frame while no map is loading.
  void UpdateAsset();

  // ---- Null, 0 or empty when there is none. Lists are in the order in which the jobs came.
  engine::Ref<LC_LocalAction_Base> FindAction(uint32_t uiActionID) const;
  engine::Ref<LC_LocalAction_Base> GetActionByType(ActionType eType) const;
  int32_t GetActionCount(ActionType eType) const;
  // Counts the jobs whose type lies strictly between the two.
  int32_t GetActionCountInRange(ActionType eLower, ActionType eUpper) const;
  void GetAllActionList(ActionType eType, Jobs& kList) const;
  // Buildings of that type that are being built.
  Jobs FindBuildEmptyAction(int32_t iBuildingTypeID) const;

  // ---- By building
  // A list that follows the changes.
  std::shared_ptr<const Jobs> FindBuildingActionList(int32_t iBuildingID);
  int32_t BuildingActionCount(int32_t iBuildingID) const;
  void GetActionBySlotIDAndActionType(int32_t iBuildingID, ActionType eType, Jobs& kList) const;
  bool HaveActionInBuildingByType(int32_t iBuildingID, ActionType eType) const;
  bool HaveActionInBuildingByBuildingType(int32_t iBuildingTypeID, ActionType eType) const;
  bool HaveActionInBuilding(int32_t iBuildingID, bool bBuildingJobsOnly) const;

  // With the city's screen.
  void ShowAllActions() const;
  void HideAllActions() const;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  static constexpr int PerUpdateBuilding = 20;

  engine::Task UpdateActions();
  void _endActionsMissingIn(const Protocol::ST_LocalActionAsset_PB& kValue);
  const Jobs& _jobsOf(int32_t iBuildingID) const;

  engine::OrderedMap<uint32_t, engine::Owned<LC_LocalAction_Base>> m_kLocationActionMap;
  engine::OrderedMap<int32_t, std::shared_ptr<Jobs>> m_kBuildingActionMap;
  bool started = false;
};
