// The battle's systems, in the order in which they step.
#include "battle/replay/animation/AnimationHighSystem.h"
#include "battle/replay/animation/AnimationSystem.h"
#include "battle/replay/bullets/BulletHybridSystem.h"
#include "battle/replay/bullets/BulletSpawnSystem.h"
#include "battle/replay/bullets/BulletSystems.h"
#include "battle/replay/clock/BattleSimulateSystem.h"
#include "battle/replay/effects/AudioSystem.h"
#include "battle/replay/effects/FireEffectSystem.h"
#include "battle/replay/groups/GroupSystems.h"
#include "battle/replay/groups/ResetUnitIndexSystem.h"
#include "battle/replay/heroes/HeroSystems.h"
#include "battle/replay/units/RemovalSystems.h"
#include "battle/replay/units/ShadowSystem.h"
#include "battle/replay/units/UnitMoveSystem.h"
#include "battle/replay/units/UnitSystems.h"
#include "battle/replay/wall/TrapSystem.h"
#include "battle/replay/world/Bootstrap.h"
#include "engine/ecs/EntityWorld.h"

template <class... Systems>
static void Add(engine::EntityWorld& world) {
  (world.Add<Systems>(), ...);
}

engine::Owned<engine::EntityWorld> Bootstrap::MakeWorld() {
  engine::Owned<engine::EntityWorld> world = engine::Make<engine::EntityWorld>();

  // The round clock decides who dies. The dead leave, and the ranks close.
  Add<BattleSimulateSystem, RemoveUnitSystem, RemoveGroupSystem, RemoveTrapSystem, RemoveWallSystem,
      ResetUnitIndexSystem>(*world);

  // Groups choose their targets and march.
  Add<GroupTargetSystem, AttackGroupTargetSystem, GroupNavSystem, GroupMoveDelaySystem, GroupStateSystem,
      GroupMoveSystem, CacheGroupPositionSystem>(*world);

  // Their units follow them, and the shadows follow the units.
  Add<UnitStateSystem, UnitAttackTargetSystem, UnitAISystem, UnitNavSystem, UnitMoveSystem, ShadowSystem>(
      *world);

  Add<TrapSystem, HeroSystem, HeroHybridSystem>(*world);

  // Animations fire the shots.
  Add<AnimationSystem, AnimationHighSystem>(*world);

  // Bullets fly before new ones come, so that each is first seen at its muzzle.
  Add<BulletFollowSystem, PlaneBulletSystem, BulletSystem, BulletHybridSystem, BulletSpawnSystem,
      BulletDestroySystem, FireEffectSystem, AudioSystem>(*world);
  return world;
}
