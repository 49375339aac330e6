/*
 * Rebuilds the backpack from each answer that carries a value, marking a semaphore for each item
 * on the way and one for the whole pack at the end.
 */
#include "stores/economy/AS_Item.h"

#include "protocol/Item.h"
#include "stores/LC_SemaphoreManager.h"
#include "stores/StoreValue.h"
#include "util/LC_Helper.h"

int32_t AS_Item::GetItemCount(int32_t itemId) const {
  const DataEntry* entry = FindDataEntry(itemId);
  return entry ? entry->m_iItemCount : 0;
}

bool AS_Item::_takeAnswer(const NW_DataForm& form) {
  const auto pack = TakeValue<Protocol::ST_Asset_ItemPack_PB>(form, "as_itempack");
  if (!pack) return false;
  ReUse();
  for (const auto& item : pack->itemList) {
    const auto id = static_cast<int32_t>(item->itemId);
    // Must be asked before Set, after which the id is always there. The first item with an id
    // marks ST_ITEM_STRUCT, a further one with the same id marks ST_ITEM_ENTRY.
    const bool repeated = m_kDataEntries.Has(id);
    m_kDataEntries.Set(id, {id, static_cast<int32_t>(item->itemNum)});
    LC_Helper::MarkSemaphore(repeated ? LC_SemaphoreManager::ST_ITEM_ENTRY
                                      : LC_SemaphoreManager::ST_ITEM_STRUCT);
  }
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_ASSET_BACK_PACK);
  return true;
}
