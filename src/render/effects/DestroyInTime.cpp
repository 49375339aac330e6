#include "render/effects/DestroyInTime.h"

#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"

void DestroyInTime::OnStarted() {
  engine::Destroy(Owner(), DTime);
}

void Describe(engine::Class<DestroyInTime>& type) {
  type.Base<engine::Behaviour>().Field<&DestroyInTime::DTime>();
}
