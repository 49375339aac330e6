#pragma once

#include <memory>

#include "engine/core/Singletons.h"
#include "engine/ecs/EntityStore.h"

namespace engine {
class EntityWorld;
struct EntityLook;
}  // namespace engine

// What every battle starts from: the kinds of its entities, its systems, and the looks that they share.
class Bootstrap {
 public:
  static Bootstrap* Instance() { return engine::PerGame<Bootstrap>(); }

  // With all the battle's systems.
  static engine::Owned<engine::EntityWorld> MakeWorld();

  static const engine::Archetype Group_Archetype, Attack_Archetype, Unit_Archetype, Shadow_Archetype;
  static const engine::Archetype Group_Wall_Archetype, Unit_Wall_Archetype, Trap_Archetype;
  static const engine::Archetype Hero_Archetype, Bullet_Archetype, Effect_Archetype;

  // The BattleController loads them. Of the last three only the materials count: they paint the frames of the
  // low quality.
  std::shared_ptr<const engine::EntityLook> Shadow_MeshInstanceRender;
  std::shared_ptr<const engine::EntityLook> BlueUnit_MeshInstanceRender, RedUnit_MeshInstanceRender;
  std::shared_ptr<const engine::EntityLook> Trap_MeshInstanceRender;
};
