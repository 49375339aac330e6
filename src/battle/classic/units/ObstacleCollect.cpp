#include "battle/classic/units/ObstacleCollect.h"

#include "battle/classic/units/BattleAgent.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/navigation/Avoidance.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"

using engine::Vector2;
using engine::Vector3;

void ObstacleCollect::Collect() const {
  for (const auto& box : Owner()->GetAllBelow<engine::BoxCollider>()) {
    const engine::Transform& pose = box->GetTransform();
    const Vector3 center = pose.Position(), half = box->Size() * pose.WorldScale() / 2;
    std::vector<Vector2> corners;
    for (const Vector2 side : {Vector2{-1, -1}, {-1, 1}, {1, 1}, {1, -1}}) {
      const Vector3 corner = center + pose.Rotation() * Vector3(side.x * half.x, -center.y, side.y * half.z);
      corners.push_back({corner.x, corner.z});
    }
    if (BattleAgent::Simulator().AddObstacle(std::move(corners)) < 0)
      engine::Log::Info("Avoidance.AddObstacle failed for " + box->Owner()->Name());
  }
}

void Describe(engine::Class<ObstacleCollect>& type) {
  type.Base<engine::Component>();
}
