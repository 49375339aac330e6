#pragma once

// What never changes on the world map.
struct LC_WorldStaticObjectManager {
  static constexpr const char* m_kWorldDataPBBundleName = "worlddata.bd";
};
