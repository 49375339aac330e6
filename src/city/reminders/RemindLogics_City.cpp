#include "city/reminders/RemindLogics.h"
#include "config/BuildingTypes.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "protocol/March.h"
#include "stores/city/AS_Building.h"
#include "stores/city/AS_LocalAction.h"
#include "stores/city/AS_Research.h"
#include "stores/economy/AS_Resource.h"
#include "stores/world/AS_GlobalAction.h"
#include "util/UT_Helper.h"

namespace remind {

namespace {

constexpr int32_t anyTag = -1;
// Each of these buildings and technologies adds a queue to those that every player has.
constexpr int32_t basicQueues = 3;
constexpr int32_t queueBuildings[] = {BuildingTypes::Laboratory,  BuildingTypes::InfantryCamp,
                                      BuildingTypes::MechaWorks,  BuildingTypes::Airfield,
                                      BuildingTypes::TankFactory, BuildingTypes::CureCenter,
                                      BuildingTypes::Wall};
constexpr int32_t queueTechnologies[] = {2131501, 2135001};

int32_t MostOf(int32_t typeID) {
  const auto* limits =
      LC_DBHelper::Instance()->GetUnlockBuildingMaxCount(Store<AS_Building>()->GetMainCityLevel());
  if (limits)
    for (const auto& limit : *limits)
      if (limit->Y == typeID) return limit->W;
  return 1;
}

bool CanBuild(int32_t typeID) {
  const auto* first = LC_DBHelper::Instance()->GetBuildingLevelUpEntry(typeID, 0);
  return first && Store<AS_Building>()->GetBuildingCount(typeID) < MostOf(typeID) &&
         (first->AssetsRequire.empty() ||
          Store<AS_Resource>()->CashEnough(UT_Helper::ParseVectorInt4List(first->AssetsRequire))) &&
         UT_Helper::ChechBuildingOtherCondition(first->LevelUpCondition);
}

int32_t BusyQueues() {
  using enum Protocol::ActionType;
  int32_t busy = Store<AS_GlobalAction>() ? Store<AS_GlobalAction>()->GetMyGlobalActionCount() : 0;
  const engine::Ref<AS_LocalAction> jobs = Store<AS_LocalAction>();
  if (!jobs) return busy;
  busy += jobs->GetActionCountInRange(AT_BUILD_BEGIN, AT_BUILD_END) +
          jobs->GetActionCountInRange(AT_RESEARCH_BEGIN, AT_RESEARCH_END);
  for (const auto type :
       {AT_PRODUCTION_UNIT, AT_PRODUCTION_CURE, AT_PRODUCTION_PITFALL, AT_PRODUCTION_STATUE})
    busy += jobs->GetActionCount(type);
  return busy;
}

}  // namespace

Answer LC_HotRemindLogic_CanBuildBuilding(const Arguments& arguments, Standard) {
  if (!Store<AS_Building>()) return {};
  if (!Store<AS_Resource>()) return RemindAnswer();
  const int32_t tag = LC_HotRemindLogicBase::FirstArgument(arguments).value_or(anyTag);
  int32_t types = 0;
  for (const auto& row : LC_DBManager::Instance()->m_kCSVBuildingConfig->m_kDataEntryTable) {
    const bool isOffered = row.TagType >= 1 && row.TagType <= 3 && row.IsDisuse != 1;
    types += isOffered && (tag == anyTag || tag == row.TagType) && CanBuild(row.ID);
  }
  return RemindAnswer::Count(types);
}

Answer LC_HotRemindLogicFreeQueue(const Arguments&, Standard) {
  int32_t queues = basicQueues;
  if (const auto buildings = Store<AS_Building>())
    for (const int32_t type : queueBuildings) queues += buildings->GetBuildingCount(type) > 0;
  if (const auto research = Store<AS_Research>())
    for (const int32_t technology : queueTechnologies) queues += research->IncludeTechnology(technology);
  return RemindAnswer::Count(std::max(queues - BusyQueues(), 0));
}

}  // namespace remind
