#pragma once

#include <memory>

#include "engine/core/Math.h"
#include "engine/core/Singletons.h"

namespace Protocol {
struct ST_UnitAsset_PB;
}

// The troops that drill on the city's square.
class RegroupManager {
 public:
  static RegroupManager* Instance() { return engine::PerGame<RegroupManager>(); }

  void RefreshRegroupSprite();
  void RefreshAllSprite();
  void OnSceneHide();

  // Troops walk in from a point of the city.
  void PlayMoveSolider(const engine::Vector3& startPoint, std::shared_ptr<Protocol::ST_UnitAsset_PB> unitPB) {
    m_kStartPoint = startPoint;
    m_kArriving = std::move(unitPB);
  }

  engine::Vector3 m_kStartPoint;
  std::shared_ptr<Protocol::ST_UnitAsset_PB> m_kArriving;
};
