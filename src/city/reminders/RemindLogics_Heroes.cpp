#include "city/reminders/RemindLogics.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "config/cells/Hero.h"
#include "stores/army/AS_Hero.h"
#include "stores/economy/AS_Item.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"

namespace remind {

namespace {

using Hero = AS_Hero::HeroEntry;

// Adds up the numbers that the heroes in question give.
Answer SumOverHeroes(const Arguments& arguments, int32_t (*count)(const Hero&)) {
  const engine::Ref<AS_Hero> heroes = Store<AS_Hero>();
  const std::optional<int32_t> asked = LC_HotRemindLogicBase::FirstArgument(arguments);
  if (!heroes) return asked ? Answer(RemindAnswer()) : std::nullopt;
  int32_t sum = 0;
  for (const uint32_t id : asked ? std::vector{static_cast<uint32_t>(*asked)} : heroes->m_kHeroIDList)
    if (const Hero* hero = heroes->GetHeroEntry(id)) sum += count(*hero);
  return RemindAnswer::Count(sum);
}

// By slot: Y is the item, W how many of it.
UT_Helper::Messages<Protocol::ST_Vector4Int_PB> RankEquipment(const Hero& hero) {
  const LC_DBManager& tables = *LC_DBManager::Instance();
  const auto* row = tables.m_kCSVHeroList->GetEntryPtr(static_cast<int32_t>(hero.m_uiID));
  if (!row) return {};
  const auto* rank = tables.m_kCSVHeroRank->GetEntryPtr(
      LC_DBHelper::Instance()->GetHeroRankCSVID(row->HeroRankType, static_cast<int32_t>(hero.m_uiRank)));
  if (!rank || rank->RankEquip.empty()) return {};
  return UT_Helper::ParseVectorInt4List(rank->RankEquip);
}

// A slot that the server hasn't told of is empty.
bool IsFilled(const Hero& hero, size_t slot) {
  return slot < hero.m_kEquipments.size() && hero.m_kEquipments[slot] != 0;
}

int32_t SlotsToFill(const Hero& hero) {
  if (!Store<AS_Item>()) return 0;
  const auto wanted = RankEquipment(hero);
  int32_t slots = 0;
  for (size_t slot = 0; slot < wanted.size(); ++slot) {
    const auto* item = LC_DBManager::Instance()->m_kCSVItemList->GetEntryPtr(wanted[slot]->Y);
    slots += item && !IsFilled(hero, slot) && Store<AS_Item>()->GetItemCount(item->ID) >= wanted[slot]->W &&
             static_cast<int64_t>(hero.m_uiLevel) >= item->EquipLevelLimit;
  }
  return slots;
}

// 0 unless all are filled and there is a higher rank.
int32_t SlotsOfCompleteRank(const Hero& hero) {
  if (static_cast<int64_t>(hero.m_uiRank) >= LC_Helper::MAX_HERO_RANK) return 0;
  const size_t slots = RankEquipment(hero).size();
  for (size_t slot = 0; slot < slots; ++slot)
    if (!IsFilled(hero, slot)) return 0;
  return static_cast<int32_t>(slots);
}

}  // namespace

Answer LC_HotRemindLogic_Hero_CanEvolution(const Arguments& arguments, Standard) {
  if (!Store<AS_Hero>()) return {};
  return SumOverHeroes(arguments, [](const Hero& hero) -> int32_t {
    return Store<AS_Item>() && Store<AS_Hero>()->CheckHeroCanRaiseStar(hero.m_uiID);
  });
}

Answer LC_HotRemindLogic_Hero_CanEquip(const Arguments& arguments, Standard) {
  return SumOverHeroes(arguments, SlotsToFill);
}

Answer LC_HotRemindLogic_Hero_CanRaiseRank(const Arguments& arguments, Standard) {
  return SumOverHeroes(arguments, SlotsOfCompleteRank);
}

Answer LC_HotRemindLogic_Hero_CanRecruit(const Arguments& arguments, Standard) {
  if (!Store<AS_Hero>() || !Store<AS_Item>()) return {};
  const std::optional<int32_t> asked = LC_HotRemindLogicBase::FirstArgument(arguments);
  int32_t missing = 0, affordable = 0;
  for (const auto& row : LC_DBManager::Instance()->m_kCSVHeroList->m_kDataEntryTable) {
    if ((asked && row.ID != *asked) || Store<AS_Hero>()->ContainsHero(static_cast<uint32_t>(row.ID)))
      continue;
    const cells::ItemCount cost = cells::RecruitCost(&row);
    ++missing;
    affordable += Store<AS_Item>()->GetItemCount(cost.item) >= cost.count;
  }
  if (asked && missing == 0) return {};
  return RemindAnswer::Count(affordable);
}

}  // namespace remind
