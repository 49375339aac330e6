/*
 * Takes over the statue list and finds in one pass both the last statue that isn't placed and the
 * status of the list's final entry.
 */
#include "stores/city/AS_Statue.h"

#include "app/time/UT_TimeManager.h"
#include "protocol/Times.h"
#include "stores/StoreValue.h"

using enum Protocol::StatueStatus;

bool AS_Statue::_takeAnswer(const NW_DataForm& form) {
  const auto value = TakeValue<Protocol::ST_StatueAsset_PB>(form, url);
  if (!value) return false;
  statuePBList = std::move(value->statueList);
  LastStatue = nullptr;
  m_eLastStatueStatus = SS_BUILD_PLACED;
  const uint64_t now = UT_TimeManager::Instance()->GetServerTime();
  for (const auto& statue : statuePBList) {
    // Set back for each statue, so the status belongs to the final entry while LastStatue may be
    // an earlier one. After one under construction and then a placed one, LastStatue is the first,
    // yet the status is SS_BUILD_PLACED.
    m_eLastStatueStatus = SS_BUILD_PLACED;
    if (statue->statueStatus == static_cast<uint32_t>(SS_BUILD_PLACED)) continue;
    LastStatue = statue;
    const uint64_t end = Protocol::Later(statue->buildStartTime, statue->buildRemainTime);
    m_eLastStatueStatus = now < end ? SS_BUILD_BUILDING : SS_BUILD_FINISHED;
  }
  return true;
}
