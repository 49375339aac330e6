#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "engine/navigation/VelocityLimits.h"

namespace engine {

// Round agents that move in a plane at the velocity they prefer, as far as they can without running into each
// other or into obstacles (optimal reciprocal collision avoidance). Agents are known by their numbers; a
// number that AddAgent didn't give throws std::out_of_range.
class Avoidance {
 public:
  struct AgentSettings {
    float neighborDistance = 10;    // how far it looks for others,
    int maxNeighbors = 10;          // and how many of the nearest it heeds
    float timeHorizon = 5;          // for how many seconds its velocity is to be safe from others,
    float obstacleTimeHorizon = 5;  // and from obstacles
    float radius = 1;
    float maxSpeed = 2;
  };

  // Drops agents, obstacles and the settings.
  void Clear() { *this = {}; }

  // For the agents that are added later.
  void SetAgentDefaults(const AgentSettings& settings) { defaults_ = settings; }
  // Its number; -1 for a place that isn't finite.
  int AddAgent(Vector2 position);
  int AgentCount() const { return static_cast<int>(agents_.size()); }

  Vector2 Position(int agent) const { return agents_.at(agent).position; }
  void SetPosition(int agent, Vector2 position);
  Vector2 Velocity(int agent) const { return agents_.at(agent).velocity; }
  Vector2 PreferredVelocity(int agent) const { return agents_.at(agent).preferred; }
  void SetPreferredVelocity(int agent, Vector2 velocity);
  void SetMaxSpeed(int agent, float speed) { agents_.at(agent).settings.maxSpeed = std::max(0.0f, speed); }
  // With a radius of 0 it neither gives way to others nor is in theirs.
  void SetRadius(int agent, float radius) { agents_.at(agent).settings.radius = std::max(0.0f, radius); }

  // A polygon, in either direction. Its number; -1 for fewer than two corners.
  int AddObstacle(std::vector<Vector2> corners);
  // Agents heed the obstacles that were added until now.
  void ProcessObstacles() { processedObstacles_ = obstacles_.size(); }

  void SetTimeStep(float seconds) { timeStep_ = seconds; }
  void Step();

 private:
  struct Agent {
    AgentSettings settings;
    Vector2 position, velocity, preferred;
  };
  class Neighbors;

  void Advance(float seconds);
  Vector2 ChooseVelocity(size_t agent, Neighbors& neighbors, float seconds);
  Vector2 AroundObstacles(const Agent& agent) const;
  void LimitByObstacles(const Agent& agent);
  VelocityLimit LimitByNeighbor(size_t agent, size_t neighbor, float seconds) const;

  AgentSettings defaults_;
  std::vector<Agent> agents_;
  std::vector<std::vector<Vector2>> obstacles_;
  size_t processedObstacles_ = 0;
  float timeStep_ = 0.1f;
  std::vector<VelocityLimit> limits_;  // of the agent at hand; kept for its memory
};

}  // namespace engine
