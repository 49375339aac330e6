#include "world/marches/LC_GlobalActionManager.h"

#include <unordered_set>

#include "net/NW_DataForm.h"
#include "protocol/Common.h"

using Protocol::ST_GlobalActionList_PB;

engine::Ref<LC_GlobalAction_Base> LC_GlobalActionManager::FindAction(uint64_t ullActionID) const {
  const auto* action = m_kGlobalActionMap.Find(ullActionID);
  return action ? action->get() : nullptr;
}

std::vector<engine::Ref<LC_GlobalAction_Base>> LC_GlobalActionManager::GetAllActionList() const {
  std::vector<engine::Ref<LC_GlobalAction_Base>> all;
  for (const auto& [id, action] : m_kGlobalActionMap) all.push_back(action.get());
  return all;
}

bool LC_GlobalActionManager::ParseResponData(const NW_DataForm& form) {
  if (!form.HaveKey("outRequestList")) return false;
  const auto requested = form.GetProtocolBuff<Protocol::ST_Uint64List_PB>("outRequestList");
  if (!requested) return false;
  if (!form.HaveKey("outGActionList")) {
    UpdateData(requested->list, {});
    return false;
  }
  const auto entries = form.GetProtocolBuff<ST_GlobalActionList_PB>("outGActionList");
  if (entries) UpdateData(requested->list, *entries);
  return entries != nullptr;
}

bool LC_GlobalActionManager::ParseMyActionResponData(const NW_DataForm& form) {
  if (!form.HaveKey("requestList") || !form.HaveKey("gActionList")) return false;
  const auto requested = form.GetProtocolBuff<Protocol::ST_GlobalActionVersionList_PB>("requestList");
  const auto entries = form.GetProtocolBuff<ST_GlobalActionList_PB>("gActionList");
  if (!requested || !entries) return false;
  std::vector<uint64_t> ids;
  for (const auto& march : requested->list) ids.push_back(march->actionID);
  UpdateData(ids, *entries);
  return true;
}

void LC_GlobalActionManager::UpdateData(const std::vector<uint64_t>& ids,
                                        const ST_GlobalActionList_PB& entries) {
  std::unordered_set<uint64_t> listed;
  for (const auto& entry : entries.actionList) listed.insert(entry->actionid);
  for (const uint64_t id : ids)
    if (!listed.contains(id)) m_kGlobalActionMap.Remove(id);
  for (const auto& entry : entries.actionList) {
    auto& action = m_kGlobalActionMap[entry->actionid];
    if (!action) action = engine::Make<LC_GlobalAction_Base>();
    action->SetActionData(entry);
  }
}
