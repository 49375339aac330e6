/*
 * Registers the classes behind marches with the engine: the manager, the actions, the lines on the
 * map and what batches those lines.
 */
#include "world/marches/Classes.h"

#include "engine/core/Class.h"
#include "world/marches/LC_Action_WorldMap.h"
#include "world/marches/LC_GlobalActionManager.h"
#include "world/marches/LC_LineMat.h"
#include "world/marches/RD_BatchLine.h"
#include "world/marches/RD_WorldLineAttack.h"
#include "world/marches/RD_WorldLineVehicle.h"

void RegisterMarchClasses() {
  engine::Register<LC_GlobalActionManager>();
  // The base comes ahead of its kinds. An action type that is new also needs a case in MakeKind,
  // or CreateGlobalAction logs an error and returns null for it.
  engine::Register<LC_GlobalAction_Base>();
  engine::Register<LC_Action_WorldMap_Attack>();
  engine::Register<LC_Action_WorldMap_Station>();
  engine::Register<LC_Action_WorldMap_Explore>();
  engine::Register<LC_Action_WorldMap_Collect>();
  engine::Register<LC_Action_WorldMap_Garrison>();
  engine::Register<LC_Action_WorldMap_ResourcesTransport>();
  engine::Register<LC_Action_WorldMap_Spy>();
  engine::Register<RD_WorldLineBase>();
  engine::Register<RD_WorldLineAttack>();
  engine::Register<RD_WorldLineGather>();
  engine::Register<RD_WorldLineSpy>();
  engine::Register<LC_LineMat>();
  engine::Register<RD_BatchLine>();
  engine::Register<RD_BatchLineManager>();
}
