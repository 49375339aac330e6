#pragma once

// The obstacles of the main city.
struct CityMaze {
  static constexpr const char* m_kCityMazeBundleName = "citymaze.bd";
};
