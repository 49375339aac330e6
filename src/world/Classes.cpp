#include "world/Classes.h"

#include "engine/core/Class.h"
#include "world/alliance/Classes.h"
#include "world/data/LC_WorldManager.h"
#include "world/data/LC_WorldStaticObjectManager.h"
#include "world/entries/LC_WorldDeco.h"
#include "world/entries/LC_WorldEntryBase.h"
#include "world/globe/Classes.h"
#include "world/marches/Classes.h"
#include "world/overview/Classes.h"
#include "world/scene/LC_Scene_World.h"
#include "world/titles/Classes.h"

void RegisterWorldClasses() {
  engine::Register<LC_WorldDeco>();
  RegisterMarchClasses();
  RegisterTitleClasses();
  RegisterOverviewClasses();
  RegisterGlobeClasses();
  RegisterAllianceClasses();
  engine::Register<LC_WorldManager>();
  engine::Register<LC_WorldManager::WorldEntryData>();
  engine::Register<LC_WorldStaticObjectManager>();
  engine::Register<LC_WorldEntryBase>();
  engine::Register<LC_Scene_World>();
}
