#include "world/scene/Classes.h"

#include "engine/core/Class.h"
#include "world/scene/CA_Controller_World.h"
#include "world/scene/CA_Controller_WorldMap.h"
#include "world/scene/CA_DrawMapGrid.h"
#include "world/scene/LC_Scene_World.h"
#include "world/scene/RD_WorldMap.h"
#include "world/scene/RD_WorldTileGrid.h"

void RegisterWorldSceneClasses() {
  engine::Register<CA_Controller_MapBase>();
  engine::Register<CA_Controller_World>();
  engine::Register<CA_Controller_WorldMap>();
  engine::Register<CA_DrawMapGrid>();
  engine::Register<LC_Scene_World>();
  engine::Register<RD_WorldMap>();
  engine::Register<RD_WorldTileGrid>();
}
