#include "world/Classes.h"

#include "engine/core/Class.h"
#include "world/entries/LC_WorldDeco.h"
#include "world/entries/LC_WorldEntryBase.h"
#include "world/overview/LC_SmallWorldMapController.h"
#include "world/scene/LC_Scene_World.h"

void RegisterWorldClasses() {
  engine::Register<LC_WorldDeco>();
  engine::Register<LC_WorldEntryBase>();
  engine::Register<LC_SmallWorldMapController>();
  engine::Register<LC_Scene_World>();
}
