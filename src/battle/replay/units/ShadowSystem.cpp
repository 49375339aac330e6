#include "battle/replay/units/ShadowSystem.h"

void ShadowSystem::OnStep() {
  const engine::EntityStore& entities = Entities();
  shadows.InParallel([&](engine::Entity, engine::Position& position, const UnitRefShadowComponent& shadow) {
    if (const auto* unit = entities.Find<ShadowPositionComponent>(shadow.refUnit))
      position.value = unit->CachePosition + engine::Vector3::Up();  // clear of the ground
  });
}
