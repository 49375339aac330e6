/*
 * Registers the manager of the recommended guides, their base class and the overlay with the
 * engine's class system.
 */
#include "tutorial/recommended/Classes.h"

#include "engine/core/Class.h"
#include "tutorial/recommended/LC_RecTutorialBase.h"
#include "tutorial/recommended/LC_RecTutorialManager.h"
#include "tutorial/recommended/UI_System_RecommendTutorial.h"

void RegisterRecommendedTutorialClasses() {
  engine::Register<LC_RecTutorialManager>();
  engine::Register<LC_RecTutorialBase>();
  engine::Register<UI_System_RecommendTutorial>();
}
