#include "render/units/LC_Unit_EffectNode.h"

#include "engine/core/Class.h"

void Describe(engine::Class<LC_Unit_EffectNode>& type) {
  using T = LC_Unit_EffectNode;
  type.Base<engine::Component>()
      .Field<&T::headNode>()
      .Field<&T::chestNode>()
      .Field<&T::footNode>()
      .Field<&T::leftFireNode>()
      .Field<&T::rightFireNode>();
}
