#include "stores/army/AS_Hero.h"

#include <algorithm>

#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "protocol/Hero.h"
#include "stores/LC_SemaphoreManager.h"
#include "stores/StoreValue.h"
#include "stores/economy/AS_Item.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"

bool AS_Hero::CheckHeroCanRaiseRank(uint32_t id) const {
  const HeroEntry* hero = GetHeroEntry(id);
  return hero && static_cast<int32_t>(hero->m_uiRank) < LC_Helper::MAX_HERO_RANK &&
         std::ranges::find(hero->m_kEquipments, 0u) == hero->m_kEquipments.end();
}

bool AS_Hero::CheckHeroCanRaiseStar(uint32_t id) const {
  const HeroEntry* hero = GetHeroEntry(id);
  if (!hero || static_cast<int32_t>(hero->m_uiQuality) >= LC_Helper::MAX_HERO_QUALITY) return false;
  const int32_t rowID = LC_DBHelper::Instance()->GetHeroStarCSVID(static_cast<int32_t>(id),
                                                                  static_cast<int32_t>(hero->m_uiQuality));
  const auto* star = LC_DBManager::Instance()->m_kCSVHeroStar->GetEntryPtr(rowID);
  if (!star) return false;
  const engine::Ref<AS_Item> items = Store<AS_Item>();
  return std::ranges::all_of(UT_Helper::ParseVectorInt4List(star->StarMaterial), [&](const auto& material) {
    return items->GetItemCount(material->Y) >= material->W;
  });
}

void AS_Hero::ReUse() {
  m_kHeroIDList.clear();
  m_kHeroEntryMap.Clear();
}

bool AS_Hero::_takeAnswer(const NW_DataForm& form) {
  const auto heroes = TakeValue<Protocol::ST_HeroAsset_PB>(form, "as_hero");
  if (!heroes) return false;
  ReUse();
  for (const auto& hero : heroes->heroList) {
    if (!ContainsHero(hero->id)) m_kHeroIDList.push_back(hero->id);
    m_kHeroEntryMap.Set(hero->id, {.m_uiID = hero->id,
                                   .m_uiLevel = hero->level,
                                   .m_uiQuality = hero->star,
                                   .m_ulExp = hero->exp,
                                   .m_uiRank = hero->rank,
                                   .m_kEquipments = hero->equipments,
                                   .m_bLords = hero->lords,
                                   .m_uiStatus = hero->heroStatus,
                                   .m_ulImprisoneOwnerID = hero->imprisoneOwner});
  }
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_HERO_ASSET_DATA);
  return true;
}
