#pragma once

#include "city/scene/ISelectableCityObject.h"

// An event in the city, or a plot of land that can be cleared.
class LC_MainCityEventObject : public ISelectableCityObject {
 public:
  // It has been tapped.
  void DoAnimaSelect();
  void EnableAllTitle();
  void DisableAllTitle();
};
