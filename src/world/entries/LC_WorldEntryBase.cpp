#include "world/entries/LC_WorldEntryBase.h"

#include "engine/core/Class.h"
#include "engine/scene/Transform.h"
#include "util/LC_Helper.h"

void LC_WorldEntryBase::ResetPosition(int32_t tileID) {
  GetTransform().SetLocalPosition(LC_Helper::GetWorldTilePosition(tileID));
}

void Describe(engine::Class<LC_WorldEntryBase>& type) {
  type.Base<engine::Behaviour>();
}
