#pragma once

#include <string>

#include "engine/core/Value.h"

// The scripted screens that the city's buttons open.
struct CityScreens {
  // A global function of the scripts makes the screen's data of the argument. Without it nothing opens.
  static void OpenWithData(const std::string& screen, const std::string& function,
                           const engine::Value& argument);
  // Offers to activate the building.
  static void OpenActivation(int32_t buildingID);
};
