#pragma once

#include "engine/scene/Behaviour.h"

// A building as it stands in the city.
class LC_Building_Base : public engine::Behaviour {
 public:
  // Shows that it has risen to its next level.
  void PlayUpgradNow();

  int32_t m_iBuildingID = 0;
  bool m_bPlaneShown = false;  // the plate on which it is being placed

 private:
  friend void Describe(engine::Class<LC_Building_Base>& type);
};
