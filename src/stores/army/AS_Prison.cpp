/*
 * Rebuilds the list of prisoners from the value "as_prison", in the order received. The semaphore
 * is marked last, when the list is complete.
 */
#include "stores/army/AS_Prison.h"

#include "protocol/Hero.h"
#include "stores/LC_SemaphoreManager.h"
#include "stores/StoreValue.h"
#include "util/LC_Helper.h"

bool AS_Prison::_takeAnswer(const NW_DataForm& form) {
  const auto prison = TakeValue<Protocol::ST_PrisonAsset_PB>(form, "as_prison");
  if (!prison) return false;
  ReUse();
  for (const auto& hero : prison->heroList)
    m_kPrisonList.push_back({hero->heroId, hero->heroQuality, hero->Owner});
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_ASSET_PRISON);
  return true;
}
