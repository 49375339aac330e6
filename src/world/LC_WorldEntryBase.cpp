#include "world/LC_WorldEntryBase.h"

#include "engine/scene/Transform.h"
#include "util/LC_Helper.h"

void LC_WorldEntryBase::ResetPosition(int32_t tileID) {
  GetTransform().SetLocalPosition(LC_Helper::GetWorldTilePosition(tileID));
}
