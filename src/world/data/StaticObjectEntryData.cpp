#include "world/data/StaticObjectEntryData.h"

#include "config/LC_DBManager.h"

static engine::Rect Footprint(auto x, auto y, auto width, auto height) {
  return {static_cast<float>(x), static_cast<float>(y), static_cast<float>(width),
          static_cast<float>(height)};
}

StaticObjectEntryData::StaticObjectEntryData(std::shared_ptr<Protocol::ST_DecoData_PB> kDeco)
    : DecoPB(std::move(kDeco)), Rectangle(Footprint(DecoPB->px, DecoPB->py, DecoPB->lx, DecoPB->ly)) {}

StaticObjectEntryData::StaticObjectEntryData(std::shared_ptr<Protocol::ST_WorldCityData_PB> kCity)
    : CityPB(std::move(kCity)) {
  const auto* row =
      LC_DBManager::Instance()->m_kCSVWorldEntryConfig->GetEntryPtr(static_cast<int32_t>(CityPB->cityID));
  Rectangle = Footprint(CityPB->px, CityPB->py, row ? row->Width : 0, row ? row->Height : 0);
}
