/*
 * Registers the engine's groups of classes, from scenes to scripts, and then the game's own, in a
 * single call without arguments or result.
 */
#include "program/Setup.h"

#include "app/lua/GameClasses.h"
#include "engine/ai/Classes.h"
#include "engine/animation/Classes.h"
#include "engine/assets/Classes.h"
#include "engine/audio/Classes.h"
#include "engine/effects/Classes.h"
#include "engine/gestures/Classes.h"
#include "engine/graphics/Classes.h"
#include "engine/lua/Classes.h"
#include "engine/models/Classes.h"
#include "engine/physics/Classes.h"
#include "engine/scene/Classes.h"
#include "engine/timeline/Classes.h"
#include "engine/ui/Ui.h"

void RegisterEverything() {
  // A new group needs a line here, or callers of this function go without it. The game's group
  // comes after all of the engine's.
  engine::RegisterSceneClasses();
  engine::RegisterAssetClasses();
  engine::RegisterGraphicsClasses();
  engine::RegisterAudioClasses();
  engine::RegisterPhysicsClasses();
  engine::RegisterGestureClasses();
  engine::RegisterUiClasses();
  engine::RegisterAnimationClasses();
  engine::RegisterModelClasses();
  engine::RegisterEffectClasses();
  engine::RegisterTimelineClasses();
  engine::RegisterAiClasses();
  engine::RegisterScriptClasses();
  RegisterGameClasses();
}
