#include "program/Setup.h"

#include "engine/animation/Classes.h"
#include "engine/assets/Classes.h"
#include "engine/graphics/Classes.h"
#include "engine/scene/Classes.h"

void RegisterEverything() {
  engine::RegisterSceneClasses();
  engine::RegisterAssetClasses();
  engine::RegisterGraphicsClasses();
  engine::RegisterAnimationClasses();
}
