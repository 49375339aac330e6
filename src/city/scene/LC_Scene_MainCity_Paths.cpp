// Routes through the city, for scripts.
#include "city/ground/CityMaze.h"
#include "city/ground/PathFinder.h"
#include "city/scene/LC_Scene_MainCity.h"

// Scripts may give any number.
static int32_t TileOf(float coordinate) {
  constexpr int32_t farOutside = 1'000'000;
  return std::abs(coordinate) < farOutside ? int32_t(std::floor(coordinate)) : farOutside;
}

const std::optional<LC_Scene_MainCity::Path>& LC_Scene_MainCity::FindPath(engine::Vector2 start,
                                                                          engine::Vector2 end) {
  if (std::exchange(IsPathDirty, false)) cachedPath.clear();
  const RectInt key{TileOf(start.x), TileOf(start.y), TileOf(end.x), TileOf(end.y)};
  const auto [known, isNew] = cachedPath.try_emplace(key);
  if (isNew) {
    const auto point = [this](int32_t x, int32_t y) { return m_kMaze->CityToPathFind({float(x), float(y)}); };
    known->second = m_kMaze->m_kPathFinder->FindPath(point(key.x, key.y), point(key.width, key.height),
                                                     m_kMaze->CanPlaceRect);
  }
  return known->second;
}
