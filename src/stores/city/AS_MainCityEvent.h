#pragma once

#include <memory>
#include <vector>

#include "engine/core/Math.h"
#include "protocol/City.h"
#include "stores/AS_Base.h"

// What goes on around the city, and the land that the player unlocks there.
class AS_MainCityEvent : public AS_Base {
 public:
  using Events = std::vector<std::shared_ptr<Protocol::ST_MainCityEvent_PB>>;

  void ReUse() override { randomEventList.clear(); }

  Events randomEventList;
  Events staticEventList;
  // Plots of land, by their rows in CF_Initialization.
  std::vector<uint64_t> UnlockLandIDList;
  std::vector<uint64_t> tapableList;
  uint64_t m_kCurrentInitializationID = UINT64_MAX;  // to be unlocked next; the highest number for none
  engine::Vector4 MainCityCameraBound;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  void _findTapablePlots();
  void _findNextPlot();
};
