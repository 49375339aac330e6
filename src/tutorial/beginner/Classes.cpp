/*
 * Registers the classes of the beginner tutorial with the engine. LC_BeginnerTutorialSectionBase
 * goes before LC_BeginnerTutorialSection_Click, which names it as its base.
 */
#include "tutorial/beginner/Classes.h"

#include "engine/core/Class.h"
#include "tutorial/beginner/ClickSections.h"
#include "tutorial/beginner/LC_BeginnerTutorialBase.h"
#include "tutorial/recommended/LC_BeginnerMissionManager.h"

void RegisterBeginnerTutorialClasses() {
  engine::Register<LC_BeginnerTutorialManager>();
  engine::Register<LC_BeginnerTutorialBase>();
  engine::Register<LC_BeginnerTutorialSectionBase>();
  engine::Register<LC_BeginnerTutorialSection_Click>();
  engine::Register<LC_TutorialSectionData>();
  engine::Register<LC_BeginnerMissionManager>();
}
