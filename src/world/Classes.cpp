#include "world/Classes.h"

#include "engine/core/Class.h"
#include "world/LC_Scene_World.h"
#include "world/LC_SmallWorldMapController.h"
#include "world/LC_WorldEntryBase.h"

void RegisterWorldClasses() {
  engine::Register<LC_WorldEntryBase>();
  engine::Register<LC_SmallWorldMapController>();
  engine::Register<LC_Scene_World>();
}
