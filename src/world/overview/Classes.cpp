#include "world/overview/Classes.h"

#include "engine/core/Class.h"
#include "world/overview/LC_SmallWorldMapController.h"
#include "world/overview/SmallWorldMapItems.h"
#include "world/overview/UI_Component_WorldMap_Location.h"
#include "world/overview/UI_System_WorldMap.h"

void RegisterOverviewClasses() {
  engine::Register<LC_SmallWorldMapController>();
  engine::Register<LC_SmallWorldMapItemBase>();
  engine::Register<LC_SmallWorldMapItemCity>();
  engine::Register<LC_SmallWorldMapItemIcon>();
  engine::Register<UI_Component_WorldMap_Location>();
  engine::Register<UI_System_WorldMap>();
}
