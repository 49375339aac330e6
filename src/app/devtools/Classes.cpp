#include "app/devtools/Classes.h"

#include "app/devtools/EffectsShowcase.h"
#include "app/devtools/FullScreenOption.h"
#include "app/devtools/GameDebug.h"
#include "app/devtools/UT_HUDFPS.h"
#include "app/devtools/Verify_Helper.h"
#include "engine/core/Class.h"

void RegisterDevtoolsClasses() {
  engine::Register<UT_HUDFPS>();
  engine::Register<GameDebug>();
  engine::Register<EffectsShowcase>();
  engine::Register<FullScreenOption>();
  engine::Register<Verify_Helper>();
}
