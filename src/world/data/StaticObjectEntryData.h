#pragma once

#include <memory>

#include "engine/core/Math.h"
#include "protocol/Map.h"

// A decoration or an old city on its tiles of the world map.
struct StaticObjectEntryData {
  // Its corner counts from the world's, not from its chunk's.
  explicit StaticObjectEntryData(std::shared_ptr<Protocol::ST_DecoData_PB> kDeco);
  explicit StaticObjectEntryData(std::shared_ptr<Protocol::ST_WorldCityData_PB> kCity);

  // One of them is null.
  std::shared_ptr<Protocol::ST_DecoData_PB> DecoPB;
  std::shared_ptr<Protocol::ST_WorldCityData_PB> CityPB;
  engine::Rect Rectangle;  // its footprint
};

// A view that may stand for a site which is only in the map's file, such as an old city.
struct MapFileSite {
  void SetWorldCityEntryData(std::shared_ptr<StaticObjectEntryData> kData) {
    WorldCityEntryData = std::move(kData);
  }

  std::shared_ptr<StaticObjectEntryData> WorldCityEntryData;
};
