#pragma once

#include "engine/scene/Behaviour.h"

namespace engine {
class Avoidance;
}

// Walks a model to its destination, around the others, as an agent of the battle's avoidance simulation.
class BattleAgent : public engine::Behaviour {
 public:
  // The one that all share. Its y is the world's z.
  static engine::Avoidance& Simulator();

  void SetAgentMaxSpeed(float speed);
  void SetAgentRadius(float radius);
  void MoveTo(const engine::Vector3& destination);
  void Stop() { m_Stop = true; }
  // Stands still and is in nobody's way, until it gets a radius again.
  void Withdraw();

  int32_t sid = -1;  // its number in the simulation; negative: none

 private:
  void OnStep() override;

  engine::Vector2 m_Destination;
  bool m_Stop = true;
};
void Describe(engine::Class<BattleAgent>& type);
