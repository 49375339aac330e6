/*
 * Keeps the last "as_defense" value and works out which share of the wall is left. The most that
 * the wall can take isn't in that value; it's computed from the wall's level in AS_Building and a
 * bonus in AS_Attribute. The new state is stored before the listeners are called, so they can also
 * ask the store.
 */
#include "stores/city/AS_Defense.h"

#include <algorithm>

#include "config/BuildingTypes.h"
#include "config/LC_DBHelper.h"
#include "config/cells/Building.h"
#include "engine/scene/Component.h"
#include "protocol/Attribute.h"
#include "protocol/World.h"
#include "stores/StoreValue.h"
#include "stores/city/AS_Building.h"
#include "stores/player/AS_Attribute.h"

// What the wall can take when nothing has hit it.
static int64_t MostDurability() {
  const int32_t level = Store<AS_Building>()->GetBuildingMaxLevel(BuildingTypes::Wall);
  if (level <= 0) return 0;
  const int64_t base =
      cells::WallDurability(LC_DBHelper::Instance()->GetBuildingLevelUpEntry(BuildingTypes::Wall, level));
  const int32_t bonus =
      Store<AS_Attribute>()->GetAttr(static_cast<int32_t>(Protocol::AtttibuteType::ShieldDurable));
  // The bonus counts in ten-thousandths: base 20000 with bonus 500 gives 20000 + 1000 = 21000. A
  // fraction is cut off.
  return base + static_cast<int64_t>(static_cast<float>(base * bonus) / 10000);
}

void AS_Defense::AddDefenseStateListener(const DefenseStateEvent& callback) {
  m_kFuncDefenseStateNotifyList.push_back(callback);
}

void AS_Defense::RemoveDefenseStateListener(const DefenseStateEvent& callback) {
  // Takes out one match only, so a callback that was added twice must be removed twice.
  const auto found = std::ranges::find(m_kFuncDefenseStateNotifyList, callback);
  if (found != m_kFuncDefenseStateNotifyList.end()) m_kFuncDefenseStateNotifyList.erase(found);
}

bool AS_Defense::IsBurning() const {
  return m_kDefense && m_kDefense->isBurning;
}

int32_t AS_Defense::GetDefenseHeroCount() const {
  return m_kDefense ? static_cast<int32_t>(m_kDefense->heroIDList.size()) : 0;
}

// The listeners stay registered, and they aren't told of the reset.
void AS_Defense::ReUse() {
  m_kDefense = nullptr;
  m_fDefensePercent = 1;
}

bool AS_Defense::_takeAnswer(const NW_DataForm& form) {
  const auto defense = TakeValue<Protocol::ST_DefenseAsset_PB>(form, "as_defense");
  if (!defense) return false;
  const int64_t most = MostDurability();
  m_kDefense = defense;
  // Without a wall the most is 0; the test avoids dividing by it. Otherwise 5250 left of 21000
  // gives 0.25.
  m_fDefensePercent = most < 1 ? 0 : static_cast<float>(defense->durable) / static_cast<float>(most);

  // Listeners may remove themselves and others.
  const std::vector<DefenseStateEvent> listeners = m_kFuncDefenseStateNotifyList;
  // Walks the copy but checks the real list, so a listener removed by an earlier one is skipped,
  // and one added meanwhile waits for the next value.
  for (const DefenseStateEvent& listener : listeners)
    if (std::ranges::find(m_kFuncDefenseStateNotifyList, listener) != m_kFuncDefenseStateNotifyList.end())
      engine::Guarded(*this, [&] { listener(defense->isBurning, m_fDefensePercent); });
  return true;
}
