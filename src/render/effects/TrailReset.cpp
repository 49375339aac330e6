#include "render/effects/TrailReset.h"

#include "engine/core/Class.h"

void TrailReset::ResetTrail() {
  if (trail) trail->Clear();
}

void Describe(engine::Class<TrailReset>& type) {
  type.Base<engine::Component>().Field<&TrailReset::trail>().Method<&TrailReset::ResetTrail>();
}
