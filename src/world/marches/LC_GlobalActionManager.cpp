/*
 * Keeps the marches in one map that owns them, and matches that map to what the server tells.
 * UpdateLogic refreshes the marches and asks the server about them; the answer comes in through
 * _takeAnswer, the player's own through ParseMyActionResponData, and both lead to UpdateData,
 * which ends, updates or adds marches. Scripts listen through four lists and may remove marches
 * from inside a callback, so the loops that can reach scripts run over a copied list and check
 * each Ref before use. Init empties the listener lists too, so scripts have to register after it.
 */
#include "world/marches/LC_GlobalActionManager.h"

#include <unordered_set>

#include "app/time/UT_TimeManager.h"
#include "city/jobs/LC_ActionFactory.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "net/NW_DataForm.h"
#include "stores/social/AS_League.h"
#include "stores/world/AS_GlobalAction.h"
#include "util/LC_Helper.h"
#include "world/data/LC_WorldManager.h"

using engine::LuaFunction;
using engine::Ref;
using namespace Protocol;
using enum ActionType;

// Reads each Ref without a check, so it takes only lists just built from the map, with no script
// run in between.
static std::vector<uint64_t> IdsOf(const LC_GlobalActionManager::Actions& kActions) {
  std::vector<uint64_t> ids;
  for (const Ref<LC_GlobalAction_Base>& action : kActions) ids.push_back(action->m_ullActionID);
  return ids;
}

// What one march does when it is shown or hidden may let a script remove others.
template <class F>
static void ForEach(const LC_GlobalActionManager::Actions& kActions, F visit) {
  // A Ref that has become null means a march went away during the loop; it is logged and the rest
  // are still visited.
  for (const Ref<LC_GlobalAction_Base>& action : kActions) {
    if (action)
      visit(*action);
    else
      engine::Log::Error("Global Action Logic Error!!!");
  }
}

// An empty function or one already in the list is ignored, so a script that registers twice is
// still called once, and one Remove is enough.
void LC_GlobalActionManager::Listeners::Add(const LuaFunction& function) {
  if (function && std::ranges::find(functions, function) == functions.end()) functions.push_back(function);
}

void LC_GlobalActionManager::Listeners::Call(LC_GlobalAction_Base& action) const {
  // Goes over a copy, because a callback may add or remove listeners. One removed during the round
  // is still called in it, and one added waits for the next event.
  for (const LuaFunction& function : std::vector(functions))
    engine::Guarded(action, [&] { function(&action); });
}

void LC_GlobalActionManager::Init() {
  m_kGlobalActionMap.Clear();
  m_StartCBList = m_EndCallBackList = m_ActionUpdate = m_ActionShow = {};
  m_fLastSyncToServerTime = 0;
}

// The result of UpdateAction is ignored: a march whose time has run out stays in the map until an
// answer no longer tells of it.
void LC_GlobalActionManager::UpdateLogic() {
  constexpr float syncInterval = 3;
  for (const Ref<LC_GlobalAction_Base>& action : GetAllActionList())
    if (action) engine::Guarded(*action, [&] { action->UpdateAction(); });  // scripts may remove any
  const double now = UT_TimeManager::Instance()->GetProcessTime();
  // With the last request at 10.0, calls up to and including 13.0 stop here and the first one
  // after that asks again.
  if (now <= m_fLastSyncToServerTime + syncInterval) return;
  std::vector<uint64_t> ids = GetAllActionIDList();
  // Ids that the store lists as unknown go along, so that UpdateData can add those marches once
  // the answer tells of them. If one isn't told of, there is nothing in the map to end.
  std::ranges::copy(Store<AS_GlobalAction>()->GetUnknown(), std::back_inserter(ids));
  // The time of the last request stays as it was when there is nothing to ask, so the first id to
  // turn up needn't wait another three seconds.
  if (ids.empty()) return;
  LC_WorldManager::Instance()->RequestGlobalActionData(ids);
  m_fLastSyncToServerTime = now;
}

// Returns true only when a list of marches was read. A false result doesn't mean that nothing
// changed, as an answer without that list still ends marches.
bool LC_GlobalActionManager::_takeAnswer(const NW_DataForm& form) {
  if (!form.HaveKey("outRequestList")) return false;
  const auto asked = form.GetProtocolBuff<ST_Uint64List_PB>("outRequestList");
  if (!asked) return false;
  // No list at all means that none of the marches asked for is left: asked for 5 and 6, both end.
  // This differs from a list that is there but can't be read.
  if (!form.HaveKey("outGActionList")) {
    UpdateData(asked->list, {});
    return false;
  }
  const auto entries = form.GetProtocolBuff<ST_GlobalActionList_PB>("outGActionList");
  if (entries) UpdateData(asked->list, *entries);  // a damaged list ends nothing
  return entries != nullptr;
}

// Stricter than _takeAnswer: both lists must be there and readable, or no march is touched. The
// request list holds versions, of which only the ids are used here.
bool LC_GlobalActionManager::ParseMyActionResponData(const NW_DataForm& form) {
  if (!form.HaveKey("requestList") || !form.HaveKey("gActionList")) return false;
  const auto asked = form.GetProtocolBuff<ST_GlobalActionVersionList_PB>("requestList");
  if (!asked) return false;
  std::vector<uint64_t> ids;
  for (const auto& version : asked->list) ids.push_back(version->actionID);
  const auto entries = form.GetProtocolBuff<ST_GlobalActionList_PB>("gActionList");
  if (entries) UpdateData(ids, *entries);
  return entries != nullptr;
}

// Asked for 1, 2 and 3 and told of 2 and 4, it ends 1 and 3, updates 2 and adds 4. Marches in the
// map that weren't asked for are left alone, so a partial request can't end the others.
void LC_GlobalActionManager::UpdateData(const std::vector<uint64_t>& ids,
                                        const ST_GlobalActionList_PB& entries) {
  std::unordered_set<uint64_t> living;
  for (const auto& entry : entries.actionList) living.insert(entry->actionid);
  for (const uint64_t id : ids) {
    const Ref<LC_GlobalAction_Base> action = FindAction(id);
    if (!action || living.contains(id)) continue;
    // EndAction comes first so that the end listeners still find the march in the map.
    // RemoveAction then hides it once more, which does nothing to a line already deleted.
    action->EndAction();
    RemoveAction(id);
  }
  for (const auto& entry : entries.actionList) {
    // Looked up afresh for each entry, as callbacks from the entries before may have changed the
    // map.
    if (const Ref<LC_GlobalAction_Base> action = FindAction(entry->actionid))
      action->SetActionData(entry);
    else
      _addAction(entry);
  }
}

void LC_GlobalActionManager::_addAction(const LC_GlobalAction_Base::Entry& kEntry) {
  // A type for which the factory makes nothing is skipped, so the map gets no null entries from
  // here.
  auto made = LC_ActionFactory::CreateGlobalAction(static_cast<ActionType>(kEntry->actiontype));
  if (!made) return;
  // The data goes in before the march joins the map, so update listeners hear of a new march while
  // FindAction doesn't know its id yet.
  made->SetActionData(kEntry);
  const Ref<LC_GlobalAction_Base> action = made.get();
  m_kGlobalActionMap.Add(kEntry->actionid, std::move(made));
  // Checked before each step, because a script called by the one before may have removed the
  // march.
  if (action) action->StartAction();
  if (action) NotifyAll(action);
}

void LC_GlobalActionManager::RemoveAction(uint64_t ullActionID) {
  // Hiding has to come before the removal: the base destructor doesn't delete the world line,
  // which would be left on the map.
  if (const Ref<LC_GlobalAction_Base> action = FindAction(ullActionID)) action->HideAction();
  m_kGlobalActionMap.Remove(ullActionID);
}

void LC_GlobalActionManager::ShowAllActions() {
  const LC_WorldManager& world = *LC_WorldManager::Instance();
  if (!world.IsInMyServer()) return;
  ForEach(GetAllActionList(), [&](LC_GlobalAction_Base& action) {
    // Tests only the server and the view, not the open screens that CanShowAction also looks at.
    if (world.ActionIsInsight(world.CurViewRect(), &action)) action.ShowAction();
  });
}

void LC_GlobalActionManager::HideAllActions() {
  // The marches stay in the map and go on being updated, so UpdateAction may show one again as
  // soon as CanShowAction allows it.
  ForEach(GetAllActionList(), [](LC_GlobalAction_Base& action) { action.HideAction(); });
}

Ref<LC_GlobalAction_Base> LC_GlobalActionManager::FindAction(uint64_t ullActionID) const {
  const auto* action = m_kGlobalActionMap.Find(ullActionID);
  return action ? action->get() : nullptr;
}

std::string LC_GlobalActionManager::FindActionLuaBuffer(uint64_t ullActionID) const {
  const Ref<LC_GlobalAction_Base> action = FindAction(ullActionID);
  return action ? action->GetActionLuaBuffer() : "";
}

// Hands out a new list of Refs while the map keeps the ownership, so callers may change the map as
// they go through it.
LC_GlobalActionManager::Actions LC_GlobalActionManager::GetAllActionList() const {
  Actions actions;
  for (const auto& [id, action] : m_kGlobalActionMap) actions.emplace_back(action.get());
  return actions;
}

LC_GlobalActionManager::Actions LC_GlobalActionManager::GetAllMyActionList() const {
  Actions actions = GetAllActionList();
  std::erase_if(actions,
                [](const auto& action) { return !LC_Helper::IS_GAME_PLAYER_ID(action->m_ullUserID); });
  return actions;
}

std::vector<uint64_t> LC_GlobalActionManager::GetAllActionIDList() const {
  return IdsOf(GetAllActionList());
}

std::vector<uint64_t> LC_GlobalActionManager::GetAllMyActionIDList() const {
  return IdsOf(GetAllMyActionList());
}

std::vector<uint64_t> LC_GlobalActionManager::GetAllMyActionIDListToShow() const {
  Actions actions = GetAllMyActionList();
  // Leaves out AT_WORLDMAP_MASS only; a march of type AT_WORLDMAP_JOINMASS stays in the list.
  std::erase_if(actions, [](const auto& action) { return action->m_eActionType == AT_WORLDMAP_MASS; });
  return IdsOf(actions);
}

uint64_t LC_GlobalActionManager::GetAllUnitInAction() const {
  uint64_t count = 0;
  for (const Ref<LC_GlobalAction_Base>& action : GetAllMyActionList()) count += action->GetUnitCount();
  return count;
}

int32_t LC_GlobalActionManager::GetActionWithUnit() const {
  static constexpr ActionType m_kUnitActionTypeList[] = {AT_WORLDMAP_BESTATIONED, AT_WORLDMAP_ATTCK,
                                                         AT_WORLDMAP_COLLECT, AT_WORLDMAP_JOINMASS,
                                                         AT_WORLDMAP_EXPLORE};
  // Counts marches, not units: two of AT_WORLDMAP_COLLECT and one of AT_WORLDMAP_MASS give 2, as
  // the latter isn't in the list of types.
  return static_cast<int32_t>(std::ranges::count_if(GetAllActionList(), [](const auto& action) {
    return std::ranges::count(m_kUnitActionTypeList, action->m_eActionType) > 0;
  }));
}

bool LC_GlobalActionManager::CheckTargetPosHasOtherLeagueMarching(int32_t endTileID) const {
  return std::ranges::any_of(GetAllActionList(), [&](const auto& action) {
    // A march on its way back still has the tile it is leaving as its end tile, so without the
    // test of the stage it would count as heading there.
    return action->m_iWorldTileID_End == endTileID && action->m_eActionStage != MapStageType::MST_BACK &&
           !Store<AS_League>()->IsMyFriend(action->m_ullUserID);
  });
}

void Describe(engine::Class<LC_GlobalActionManager>& type) {
  using T = LC_GlobalActionManager;
  // Scripts depend on these names as spelled: AddUpdateCallBack goes with RemoveUpdateCallback,
  // and AddShowCallBack with RemoveShowCallback. The property m_kGlobalActionIDList builds a new
  // list at each read. NotifyAll isn't offered to scripts, unlike the other three.
  type.Base<AS_Base>()
      .Scriptable()
      .StaticProperty<&T::Instance>()
      .Property<&T::GetAllActionIDList>("m_kGlobalActionIDList")
      .Method<&T::Init>()
      .Method<&T::UpdateLogic>()
      .Method<&T::ParseMyActionResponData>()
      .Method<&T::RemoveAction>()
      .Method<&T::ShowAllActions>()
      .Method<&T::HideAllActions>()
      .Method<&T::FindAction>()
      .Method<&T::FindActionLuaBuffer>()
      .Method<&T::GetAllActionList>()
      .Method<&T::GetAllMyActionList>()
      .Method<&T::GetAllActionIDList>()
      .Method<&T::GetAllMyActionIDList>()
      .Method<&T::GetAllMyActionIDListToShow>()
      .Method<&T::GetAllUnitInAction>()
      .Method<&T::GetActionWithUnit>()
      .Method<&T::CheckTargetPosHasOtherLeagueMarching>()
      .Method<&T::NotifyUpdate>()
      .Method<&T::NotifyShow>()
      .Method<&T::NotifyEnd>()
      .Method<[](T& all, const LuaFunction& f) { all.m_StartCBList.Add(f); }>("AddStartCallback")
      .Method<[](T& all, const LuaFunction& f) { all.m_StartCBList.Remove(f); }>("RemoveStartCallback")
      .Method<[](T& all, const LuaFunction& f) { all.m_EndCallBackList.Add(f); }>("AddEndCallback")
      .Method<[](T& all, const LuaFunction& f) { all.m_EndCallBackList.Remove(f); }>("RemoveEndCallback")
      .Method<[](T& all, const LuaFunction& f) { all.m_ActionUpdate.Add(f); }>("AddUpdateCallBack")
      .Method<[](T& all, const LuaFunction& f) { all.m_ActionUpdate.Remove(f); }>("RemoveUpdateCallback")
      .Method<[](T& all, const LuaFunction& f) { all.m_ActionShow.Add(f); }>("AddShowCallBack")
      .Method<[](T& all, const LuaFunction& f) { all.m_ActionShow.Remove(f); }>("RemoveShowCallback");
}
