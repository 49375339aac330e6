/*
 * Keeps the city's jobs in step with "as_localaction" and updates them frame by frame.
 * m_kLocationActionMap owns the jobs by id; m_kBuildingActionMap lists references to the same jobs
 * by building, and both must change together. A new value first ends the jobs that it no longer
 * names, then refreshes known ones and creates the rest. Apart from that, UpdateAsset starts one
 * endless task that goes through the owned jobs. The queries read one of the two maps.
 */
#include "stores/city/AS_LocalAction.h"

#include <algorithm>
#include <unordered_set>

#include "app/GameMain.h"
#include "app/scenes/LC_SceneManager.h"
#include "city/jobs/LC_ActionFactory.h"
#include "city/jobs/LC_LocalAction_BuildEmpty.h"
#include "protocol/City.h"
#include "protocol/Groups.h"
#include "protocol/Marches.h"
#include "stores/LC_SemaphoreManager.h"
#include "stores/StoreValue.h"
#include "stores/city/AS_Building.h"
#include "util/LC_Helper.h"

using engine::Ref;

// Defined here because the header only declares LC_LocalAction_Base, while the owning map needs
// the complete type to destroy its jobs.
AS_LocalAction::AS_LocalAction() = default;
AS_LocalAction::~AS_LocalAction() = default;

void AS_LocalAction::ReUse() {
  m_kLocationActionMap.Clear();
  // The lists are emptied but not dropped: FindBuildingActionList hands them out, and whoever
  // holds one must go on seeing the building's later jobs.
  for (const auto& [building, jobs] : m_kBuildingActionMap) jobs->clear();
}

bool AS_LocalAction::_takeAnswer(const NW_DataForm& form) {
  const auto value = TakeValue<Protocol::ST_LocalActionAsset_PB>(form, "as_localaction");
  if (!value) return false;

  // Runs first, so that the set built next from the building lists holds only jobs that go on.
  _endActionsMissingIn(*value);

  std::unordered_set<uint64_t> filed;  // which job is in which building's list
  const auto keyOf = [](int32_t building, uint32_t job) {
    // The building takes the upper 32 bits and the job the lower: building 2 and job 5 give 2 *
    // 2^32 + 5 = 8589934597, so two different pairs can't share a key.
    return static_cast<uint64_t>(building) << 32 | job;
  };
  for (const auto& [building, jobs] : m_kBuildingActionMap)
    for (const auto& job : *jobs) filed.insert(keyOf(building, job->m_uiActionID));
  const auto fileUnderBuilding = [&](LC_LocalAction_Base& job) {
    std::shared_ptr<Jobs>& jobs = m_kBuildingActionMap[job.m_iBuildingID];
    if (!jobs) jobs = std::make_shared<Jobs>();
    // insert tells whether the pair is new. That keeps a job that comes with each value from being
    // listed again and spares a search through the list.
    if (filed.insert(keyOf(job.m_iBuildingID, job.m_uiActionID)).second) jobs->push_back(&job);
  };

  for (const auto& entry : value->actionList) {
    // A known job keeps its object and gets new data; it isn't started a second time.
    if (const Ref<LC_LocalAction_Base> held = FindAction(entry->actionid)) {
      held->SetActionData(*entry);
      fileUnderBuilding(*held);
      continue;
    }
    // The factory may give null for a type; such an entry is passed over and tried again with the
    // next value.
    auto created = LC_ActionFactory::CreateLocalAction(static_cast<ActionType>(entry->actiontype));
    if (!created) continue;
    // The reference is taken before the move below. The map then owns the same object, so it stays
    // good.
    LC_LocalAction_Base& action = *created;
    // The data comes first because filing reads the job's ids. StartAction comes last, when the
    // job can already be found by id and by building.
    action.SetActionData(*entry);
    m_kLocationActionMap.Add(entry->actionid, std::move(created));
    fileUnderBuilding(action);
    action.StartAction();
  }
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_ASSET_LOCALACTION);
  return true;
}

void AS_LocalAction::_endActionsMissingIn(const Protocol::ST_LocalActionAsset_PB& kValue) {
  std::unordered_set<uint32_t> listed;
  for (const auto& entry : kValue.actionList) listed.insert(entry->actionid);
  // The jobs end and hide while both maps still hold them; they're removed only afterwards.
  for (const auto& [id, action] : m_kLocationActionMap) {
    if (listed.contains(id)) continue;
    action->EndAction();
    action->HideAction();
  }
  // A job that went to another building is also listed under its former one.
  for (const auto& [building, jobs] : m_kBuildingActionMap)
    std::erase_if(*jobs, [&](const auto& job) { return !listed.contains(job->m_uiActionID); });
  // Destroys the jobs, so it must follow the cleaning of the building lists, which reads each
  // job's id. The loop relies on the map allowing removal while it's walked.
  for (const auto& [id, action] : m_kLocationActionMap)
    if (!listed.contains(id)) m_kLocationActionMap.Remove(id);
}

void AS_LocalAction::UpdateAsset() {
  // Only the first call starts the task. The flag outlives ReUse, as the task does, which then
  // finds an empty map until new jobs come.
  if (std::exchange(started, true)) return;
  engine::Tasks::Start(GameMain::Instance(), UpdateActions());
}

// Each pass works on a copy of the ids, because jobs can come and go while it waits. With 45 jobs
// a pass takes three frames: 20, 20 and 5.
engine::Task AS_LocalAction::UpdateActions() {
  std::vector<uint32_t> actionArray;
  for (;;) {
    actionArray.clear();
    for (const auto& [id, action] : m_kLocationActionMap) actionArray.push_back(id);
    int updated = 0;
    for (const uint32_t id : actionArray) {
      const Ref<LC_SceneManager> scenes = LC_SceneManager::Instance();
      // While a map loads, the pass slows down to one job a second.
      if (scenes && scenes->IsMapLoading()) co_await engine::Seconds(1);
      // Looked up after the wait, not before: the job may have been removed meanwhile and is then
      // skipped.
      if (const Ref<LC_LocalAction_Base> action = FindAction(id))
        engine::Guarded(*action, [&] { action->UpdateAction(); });
      if (++updated % PerUpdateBuilding == 0) co_await engine::EndOfFrame();
    }
    // Needed even after a short pass: without it an empty map would keep this loop spinning and
    // never give the frame back.
    co_await engine::EndOfFrame();
  }
}

// ---- Queries

Ref<LC_LocalAction_Base> AS_LocalAction::FindAction(uint32_t uiActionID) const {
  const auto* action = m_kLocationActionMap.Find(uiActionID);
  return action ? action->get() : nullptr;
}

Ref<LC_LocalAction_Base> AS_LocalAction::GetActionByType(ActionType eType) const {
  for (const auto& [id, action] : m_kLocationActionMap)
    if (action->m_eActionType == eType) return action.get();
  return nullptr;
}

int32_t AS_LocalAction::GetActionCount(ActionType eType) const {
  Jobs jobs;
  GetAllActionList(eType, jobs);
  return static_cast<int32_t>(jobs.size());
}

int32_t AS_LocalAction::GetActionCountInRange(ActionType eLower, ActionType eUpper) const {
  int32_t count = 0;
  for (const auto& [id, action] : m_kLocationActionMap)
    count += Protocol::IsBetween(static_cast<int64_t>(action->m_eActionType), eLower, eUpper);
  return count;
}

void AS_LocalAction::GetAllActionList(ActionType eType, Jobs& kList) const {
  // What the caller had in the list is dropped, so one list can serve several calls.
  kList.clear();
  for (const auto& [id, action] : m_kLocationActionMap)
    if (action->m_eActionType == eType) kList.push_back(action.get());
}

AS_LocalAction::Jobs AS_LocalAction::FindBuildEmptyAction(int32_t iBuildingTypeID) const {
  Jobs jobs;
  GetAllActionList(ActionType::AT_BUILD_EMPTY, jobs);
  std::erase_if(jobs, [&](const Ref<LC_LocalAction_Base>& job) {
    // The building type is known only to this class of job, so a job of another class is left out
    // too.
    const auto* building = dynamic_cast<LC_LocalAction_BuildEmpty*>(job.Get());
    return !building || building->m_iBuildingTypeID != iBuildingTypeID;
  });
  return jobs;
}

// Makes an empty list for a building without jobs, so that the caller holds the very list that
// later jobs are added to.
std::shared_ptr<const AS_LocalAction::Jobs> AS_LocalAction::FindBuildingActionList(int32_t iBuildingID) {
  std::shared_ptr<Jobs>& jobs = m_kBuildingActionMap[iBuildingID];
  if (!jobs) jobs = std::make_shared<Jobs>();
  return jobs;
}

// The counterpart for const queries: it adds nothing to the map and gives a shared empty list
// instead. The stored pointers aren't null, since each place that adds a key also makes its list.
const AS_LocalAction::Jobs& AS_LocalAction::_jobsOf(int32_t iBuildingID) const {
  static const Jobs none;
  const std::shared_ptr<Jobs>* jobs = m_kBuildingActionMap.Find(iBuildingID);
  return jobs ? **jobs : none;
}

int32_t AS_LocalAction::BuildingActionCount(int32_t iBuildingID) const {
  return static_cast<int32_t>(_jobsOf(iBuildingID).size());
}

void AS_LocalAction::GetActionBySlotIDAndActionType(int32_t iBuildingID, ActionType eType,
                                                    Jobs& kList) const {
  kList.clear();
  std::ranges::copy_if(_jobsOf(iBuildingID), std::back_inserter(kList),
                       [&](const auto& job) { return job->m_eActionType == eType; });
}

bool AS_LocalAction::HaveActionInBuildingByType(int32_t iBuildingID, ActionType eType) const {
  return std::ranges::any_of(_jobsOf(iBuildingID),
                             [&](const auto& job) { return job->m_eActionType == eType; });
}

bool AS_LocalAction::HaveActionInBuildingByBuildingType(int32_t iBuildingTypeID, ActionType eType) const {
  const std::vector<int32_t>* buildings = Store<AS_Building>()->GetBuildingSlotIDList(iBuildingTypeID);
  return buildings &&
         std::ranges::any_of(*buildings, [&](int32_t id) { return HaveActionInBuildingByType(id, eType); });
}

bool AS_LocalAction::HaveActionInBuilding(int32_t iBuildingID, bool bBuildingJobsOnly) const {
  // Without bBuildingJobsOnly the first job of whatever type is enough.
  return std::ranges::any_of(_jobsOf(iBuildingID), [&](const auto& job) {
    return !bBuildingJobsOnly || Protocol::IsBuilding(static_cast<int64_t>(job->m_eActionType));
  });
}

void AS_LocalAction::ShowAllActions() const {
  for (const auto& [id, action] : m_kLocationActionMap) action->ShowAction();
}

void AS_LocalAction::HideAllActions() const {
  for (const auto& [id, action] : m_kLocationActionMap) action->HideAction();
}
