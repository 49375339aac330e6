#include "battle/classic/units/BattleAgent.h"

#include "engine/core/Class.h"
#include "engine/core/Random.h"
#include "engine/core/Singletons.h"
#include "engine/navigation/Avoidance.h"
#include "engine/scene/SceneObject.h"

using engine::Random;
using engine::Vector2;

engine::Avoidance& BattleAgent::Simulator() {
  return *engine::PerGame<engine::Avoidance>();
}

void BattleAgent::SetAgentMaxSpeed(float speed) {
  if (sid >= 0) Simulator().SetMaxSpeed(sid, speed);
}

void BattleAgent::SetAgentRadius(float radius) {
  if (sid >= 0) Simulator().SetRadius(sid, radius);
}

void BattleAgent::MoveTo(const engine::Vector3& destination) {
  m_Destination = {destination.x, destination.z};
  m_Stop = false;
}

void BattleAgent::Withdraw() {
  Stop();
  SetAgentRadius(0);
  if (sid >= 0) Simulator().SetPreferredVelocity(sid, {});
}

void BattleAgent::OnStep() {
  if (sid < 0) return;
  engine::Avoidance& simulator = Simulator();
  const Vector2 position = simulator.Position(sid), heading = simulator.PreferredVelocity(sid);
  engine::Transform& model = GetTransform();
  model.SetPosition({position.x, model.Position().y, position.y});
  if (std::abs(heading.x) > 0.01f && std::abs(heading.y) > 0.01f) model.SetForward({heading.x, 0, heading.y});
  if (m_Stop) return simulator.SetPreferredVelocity(sid, {});

  // A tiny random deviation keeps agents from blocking each other in perfect symmetry.
  const Vector2 way = m_Destination - position;
  const float angle = Random::Fraction() * 2 * std::numbers::pi_v<float>;
  const Vector2 deviation = Vector2{std::cos(angle), std::sin(angle)} * (Random::Fraction() * 0.0001f);
  simulator.SetPreferredVelocity(sid, way / std::max(1.0f, way.Length()) + deviation);
}

void Describe(engine::Class<BattleAgent>& type) {
  type.Base<engine::Behaviour>();
}
