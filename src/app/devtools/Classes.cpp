#include "app/devtools/Classes.h"

#include "app/devtools/EffectsShowcase.h"
#include "app/devtools/FullScreenOption.h"
#include "app/devtools/GameDebug.h"
#include "app/devtools/UT_HUDFPS.h"
#include "app/devtools/Verify_Helper.h"
#include "engine/core/Class.h"

// Objects may still carry it; it does nothing.
class TestCompression : public engine::Behaviour {};

static void Describe(engine::Class<TestCompression>& type) {
  type.Base<engine::Behaviour>();
}

void RegisterDevtoolsClasses() {
  engine::Register<UT_HUDFPS>();
  engine::Register<GameDebug>();
  engine::Register<EffectsShowcase>();
  engine::Register<FullScreenOption>();
  engine::Register<Verify_Helper>();
  engine::Register<TestCompression>();
}
