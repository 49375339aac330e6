#include "battle/classic/units/UnitHealth.h"

#include "engine/core/Class.h"

void Describe(engine::Class<UnitHealth>& type) {
  type.Base<engine::Component>().Field<&UnitHealth::startHealth>();
}
