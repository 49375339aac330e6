#pragma once

#include <map>
#include <set>
#include <string>

#include "battle/replay/records/BulletRecords.h"
#include "engine/ecs/EntityDrawing.h"

// Some bullets are shown by scene objects, for their trails and beams. Those follow their entities.
class BulletHybridSystem : public engine::EntitySystem {
 public:
  // A pooled object from a folder of the bullets' templates, at that place of the field. Null without a name
  // or a template.
  static engine::Ref<engine::SceneObject> Place(const char* folder, const std::string& name,
                                                const engine::Vector3& position);
  // The key of the ground's cell, which is 5 by 5 units large, and twice that across an axis.
  static int32_t CellOf(const engine::Vector3& position);

  // Their objects go back to the pool.
  void ClearBullet(int32_t bulletID);
  void ClearAllBulletGo();

  std::map<int32_t, engine::Ref<engine::SceneObject>> gos;  // by the bullet's id
  std::set<int32_t> posHasEffect;  // the cells that show a hit; a volley shows only one in each

 private:
  void OnStep() override;

  engine::Selection<const BulletComponent, const engine::Position, const engine::Rotation> bullets{this};
};
