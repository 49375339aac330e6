/*
 * Keeps the ids of the player's marches and sets them against the marches that
 * LC_GlobalActionManager holds. Ids it doesn't find are requested as soon as an answer brings
 * them, and those it finds are listed with their versions. Both groups are worked out anew at each
 * call.
 */
#include "stores/world/AS_GlobalAction.h"

#include "stores/StoreValue.h"
#include "world/data/LC_WorldManager.h"
#include "world/marches/LC_GlobalActionManager.h"

bool AS_GlobalAction::_takeAnswer(const NW_DataForm& form) {
  const auto value = TakeValue<Protocol::ST_GlobalActionAsset_PB>(form, "as_globalaction");
  if (!value) return false;
  m_kGlobalActionIDList = std::move(value->actionIDList);
  // GetUnknown reads the member, so the new list must be in place first.
  if (const auto unknown = GetUnknown(); !unknown.empty())
    LC_WorldManager::Instance()->RequestGlobalActionData(unknown);
  return true;
}

std::vector<uint64_t> AS_GlobalAction::GetUnknown() const {
  // Filters a copy: with ids 3, 5 and 8, of which 5 is known, it returns 3 and 8.
  std::vector<uint64_t> unknown = m_kGlobalActionIDList;
  std::erase_if(unknown, [](uint64_t id) { return LC_GlobalActionManager::Instance()->FindAction(id); });
  return unknown;
}

std::shared_ptr<Protocol::ST_GlobalActionVersionList_PB> AS_GlobalAction::GetMyActionData() const {
  const auto versions = std::make_shared<Protocol::ST_GlobalActionVersionList_PB>();
  for (const uint64_t id : m_kGlobalActionIDList) {
    const auto march = LC_GlobalActionManager::Instance()->FindAction(id);
    if (!march) continue;
    const auto version = std::make_shared<Protocol::ST_GlobalActionVersion_PB>();
    version->actionID = id;
    version->versionid = march->GetVersion();
    versions->list.push_back(version);
  }
  return versions;
}
