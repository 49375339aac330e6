#pragma once

#include "engine/core/Object.h"
#include "protocol/March.h"

class LC_GlobalAction_Base;
class LC_LocalAction_Base;

// Makes jobs of the right kind.
struct LC_ActionFactory {
  // Null, and a line in the log, for a type that is no job in the city.
  static engine::Owned<LC_LocalAction_Base> CreateLocalAction(Protocol::ActionType eType);
  // The same for marches (world/marches/LC_Action_WorldMap.cpp).
  static engine::Owned<LC_GlobalAction_Base> CreateGlobalAction(Protocol::ActionType eType);
};

void RegisterJobKinds();
