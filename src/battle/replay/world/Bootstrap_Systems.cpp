// The battle's systems, in the order in which they step.
#include "battle/replay/world/Bootstrap.h"
#include "engine/ecs/EntityWorld.h"

engine::Owned<engine::EntityWorld> Bootstrap::MakeWorld() {
  engine::Owned<engine::EntityWorld> world = engine::Make<engine::EntityWorld>();

  // The round clock decides who dies.

  // Groups choose their targets and march.

  // Their units follow them.

  // Traps and heroes.

  // Animations fire the shots.

  // Bullets, flashes and sounds.

  // The dead leave, shadows follow, ranks close.

  return world;
}
