#include "city/scene/SimpleDeco.h"

#include "engine/core/Class.h"

void Describe(engine::Class<SimpleDeco>& type) {
  using T = SimpleDeco;
  type.Base<engine::Component>().Field<&T::Width>().Field<&T::Height>().Field<&T::IsObstacle>();
}
