#pragma once

#include <array>
#include <vector>

#include "config/Tables.h"
#include "engine/scene/Behaviour.h"

namespace Protocol {
struct ST_UnitAsset_PB;
}
class Rts_AnimationBase;

// A file of new soldiers, who walk one after the other from their building to their formation.
class SoliderMove : public engine::Behaviour {
 public:
  // False when nobody sets out. Otherwise RegroupManager hears of it once the last one is done.
  bool MoveTo(const engine::Vector3& start, const Protocol::ST_UnitAsset_PB& units);
  bool IsWalking() const { return !ballList.empty(); }
  // The soldiers vanish.
  void Reuse();

  // By at most so many degrees. True when it faces the direction then.
  static bool RotateTowardsHorizontal(engine::Transform* transform, const engine::Vector3& direction,
                                      float rotateSpeed, float deviationDegree);
  // From -180 to 180 degrees.
  static float GetHorizontalAngleBetween(const engine::Vector3& a, const engine::Vector3& b);

 private:
  friend void Describe(engine::Class<SoliderMove>& type);

  engine::Task _walk(float delay);
  engine::Ref<Rts_AnimationBase> _makeSoldier();
  // True when he has arrived.
  bool _step(engine::Transform& soldier, const engine::Vector3& waypoint) const;

  float m_WalkSpeed = 3;  // per second
  const CF_UnitConfig::DataEntry* curUnitCF = nullptr;
  std::array<engine::Vector3, 4> m_kRoute;
  int32_t m_iUnfinished = 0;                             // soldiers who wait or walk
  std::vector<engine::Ref<Rts_AnimationBase>> ballList;  // those who walk
  std::vector<engine::TaskHandle> coroutList;
};
