#include "world/Classes.h"

#include "engine/core/Class.h"
#include "world/alliance/Classes.h"
#include "world/data/LC_WorldManager.h"
#include "world/data/LC_WorldStaticObjectManager.h"
#include "world/entries/Classes.h"
#include "world/globe/Classes.h"
#include "world/marches/Classes.h"
#include "world/overview/Classes.h"
#include "world/scene/Classes.h"
#include "world/titles/Classes.h"

void RegisterWorldClasses() {
  RegisterWorldEntryClasses();
  RegisterMarchClasses();
  RegisterTitleClasses();
  RegisterOverviewClasses();
  RegisterGlobeClasses();
  RegisterAllianceClasses();
  engine::Register<LC_WorldManager>();
  engine::Register<LC_WorldManager::WorldEntryData>();
  engine::Register<LC_WorldStaticObjectManager>();
  RegisterWorldSceneClasses();
}
