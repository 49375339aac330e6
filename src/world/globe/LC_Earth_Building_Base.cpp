/*
 * Finds the map tile of a globe building by searching the world map's cities for its id and level.
 */
#include "world/globe/LC_Earth_Building_Base.h"

#include "engine/core/Class.h"
#include "util/LC_Helper.h"
#include "world/data/LC_WorldStaticObjectManager.h"

int32_t LC_Earth_Building_Base::GetTileID() const {
  // Both must match. std::cmp_equal compares by value, even if one side is unsigned.
  for (const auto& city : LC_WorldStaticObjectManager::Instance()->GetWorldMapCityList())
    if (std::cmp_equal(city->cityID, m_iWorldEntryID) && std::cmp_equal(city->cityLevel, m_iWorldEntryLevel))
      return LC_Helper::ComputeWorldTileID(city->px, city->py);
  return LC_Helper::ComputeWorldTileID(491, 378);
}

void Describe(engine::Class<LC_Earth_Building_Base>& type) {
  using T = LC_Earth_Building_Base;
  type.Base<engine::Behaviour>().Field<&T::m_iWorldEntryID>().Field<&T::m_iWorldEntryLevel>();
}
