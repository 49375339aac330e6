#include "battle/replay/bullets/BulletHybridSystem.h"

#include "battle/replay/effects/PoolSystem.h"
#include "battle/replay/world/BattleController.h"
#include "engine/codecs/Text.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;

Ref<SceneObject> BulletHybridSystem::Place(const char* folder, const std::string& name,
                                           const Vector3& position) {
  if (name.empty()) return nullptr;
  const Ref<SceneObject> object =
      PoolSystem::Instance()->Alloc(engine::Concat("ECSBattleRes/Bullet_FX_Prefabs/", folder), name);
  if (!object) return nullptr;
  engine::Transform& place = object->GetTransform();
  if (engine::Transform& root = BattleController::Instance()->BulletRoot(); place.Parent() != &root)
    place.SetParent(&root);
  place.SetPosition(position);
  return object;
}

int32_t BulletHybridSystem::CellOf(const Vector3& position) {
  constexpr int32_t cellSize = 5, cellsPerRow = 10000;
  return static_cast<int32_t>(position.x) / cellSize * cellsPerRow +
         static_cast<int32_t>(position.z) / cellSize;
}

void BulletHybridSystem::ClearBullet(int32_t bulletID) {
  const auto entry = gos.extract(bulletID);
  if (entry && entry.mapped()) PoolSystem::Instance()->Dalloc(*entry.mapped());
}

void BulletHybridSystem::ClearAllBulletGo() {
  while (!gos.empty()) ClearBullet(gos.begin()->first);
}

void BulletHybridSystem::OnStep() {
  bullets.ForEach([this](engine::Entity, const BulletComponent& bullet, const engine::Position& position,
                         const engine::Rotation& rotation) {
    const auto found = gos.find(bullet.bulletId);
    if (found == gos.end() || !found->second || std::isnan(position.value.LengthSquared())) return;
    found->second->GetTransform().SetPosition(position.value);
    found->second->GetTransform().SetRotation(rotation.value);
  });
}
