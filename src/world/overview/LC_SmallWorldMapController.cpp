#include "world/overview/LC_SmallWorldMapController.h"

#include "engine/core/Class.h"

void Describe(engine::Class<LC_SmallWorldMapController>& type) {
  type.Base<engine::Behaviour>();
}
