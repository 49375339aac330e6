/*
 * Gathers the class registration of the engine and the client in one place, and hands the
 * scriptable types to Lua. RegisterGameClasses calls one function for each module, and
 * ExposeClasses then walks the lists of known classes and enums. It therefore has to run after the
 * registration, or the scripts miss the types that come later.
 */
#include "app/lua/GameClasses.h"

#include "app/Classes.h"
#include "app/device/Classes.h"
#include "app/devtools/Classes.h"
#include "app/helpers/Classes.h"
#include "app/lua/Classes.h"
#include "app/pools/Classes.h"
#include "app/scenes/Classes.h"
#include "app/time/Classes.h"
#include "battle/Classes.h"
#include "battle/classic/Classes.h"
#include "chat/Classes.h"
#include "city/Classes.h"
#include "config/Classes.h"
#include "engine/ai/Classes.h"
#include "engine/animation/Classes.h"
#include "engine/assets/Classes.h"
#include "engine/audio/Classes.h"
#include "engine/core/ClassInfo.h"
#include "engine/effects/Classes.h"
#include "engine/gestures/Classes.h"
#include "engine/graphics/Classes.h"
#include "engine/lua/Classes.h"
#include "engine/lua/Lua.h"
#include "engine/models/Classes.h"
#include "engine/physics/Classes.h"
#include "engine/scene/Classes.h"
#include "engine/timeline/Classes.h"
#include "engine/ui/Ui.h"
#include "launcher/Classes.h"
#include "net/Classes.h"
#include "net/login/Classes.h"
#include "protocol/Classes.h"
#include "render/Classes.h"
#include "render/animation/Classes.h"
#include "render/camera/Classes.h"
#include "render/effects/Classes.h"
#include "render/units/Classes.h"
#include "stores/Classes.h"
#include "tutorial/beginner/Classes.h"
#include "tutorial/chapter/Classes.h"
#include "tutorial/recommended/Classes.h"
#include "tutorial/story/Classes.h"
#include "ui/anim/Classes.h"
#include "ui/core/Classes.h"
#include "ui/helpers/Classes.h"
#include "ui/screens/Classes.h"
#include "ui/widgets/Classes.h"
#include "util/Classes.h"
#include "world/Classes.h"

void RegisterGameClasses() {
  // The engine's classes stand before the client's, which build on them: LC_LuaComponent, for one,
  // names engine::Behaviour as its base.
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

  // A new module needs its call in this list. Without it, its classes are unknown to lookups by
  // name, such as the one that finds the component for an exported node.
  RegisterProtocolClasses();
  RegisterUtilClasses();
  RegisterConfigClasses();
  RegisterHelperClasses();
  RegisterTimeClasses();
  RegisterDeviceClasses();
  RegisterDevtoolsClasses();
  RegisterScenesClasses();
  RegisterLauncherClasses();
  RegisterPoolsClasses();
  RegisterRenderClasses();
  RegisterCameraClasses();
  RegisterEffectsClasses();
  RegisterModelAnimationClasses();
  RegisterUnitsClasses();
  RegisterCityClasses();
  RegisterWorldClasses();
  RegisterBattleClasses();
  RegisterClassicBattleClasses();
  RegisterChatClasses();
  RegisterChapterClasses();
  RegisterUiCoreClasses();
  RegisterUiAnimClasses();
  RegisterUiHelperClasses();
  RegisterWidgetsClasses();
  RegisterUiScreensClasses();
  RegisterLuaClasses();
  RegisterNetClasses();
  RegisterLoginClasses();
  RegisterStoresClasses();
  RegisterStoryClasses();
  RegisterBeginnerTutorialClasses();
  RegisterRecommendedTutorialClasses();
  RegisterAppClasses();
}

// Lua is given only the names. A type without the mark is passed over silently, as happens to the
// export entries of LC_LuaComponent, whose descriptions lack Scriptable.
void ExposeClasses(engine::Lua& lua) {
  for (const engine::ClassInfo* type : engine::ClassInfo::All())
    if (type->IsScriptable()) lua.Add(type->Name());
  // Enums are kept in a list of their own and need a second pass.
  for (const engine::EnumInfo* type : engine::EnumInfo::All())
    if (type->IsScriptable()) lua.Add(type->Name());
}
