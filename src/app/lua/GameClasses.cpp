#include "app/lua/GameClasses.h"

#include "app/Classes.h"
#include "app/device/Classes.h"
#include "app/devtools/Classes.h"
#include "app/helpers/Classes.h"
#include "app/lua/Classes.h"
#include "app/scenes/Classes.h"
#include "app/time/Classes.h"
#include "battle/Classes.h"
#include "battle/classic/Classes.h"
#include "chat/Classes.h"
#include "city/Classes.h"
#include "config/Classes.h"
#include "engine/core/ClassInfo.h"
#include "engine/lua/Lua.h"
#include "launcher/bundles/Classes.h"
#include "launcher/hotupdate/Classes.h"
#include "launcher/pools/Classes.h"
#include "launcher/telemetry/Classes.h"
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
  RegisterProtocolClasses();
  RegisterUtilClasses();
  RegisterConfigClasses();
  RegisterHelperClasses();
  RegisterTimeClasses();
  RegisterDeviceClasses();
  RegisterDevtoolsClasses();
  RegisterScenesClasses();
  RegisterBundlesClasses();
  RegisterPoolsClasses();
  RegisterTelemetryClasses();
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
  RegisterHotUpdateClasses();
  RegisterNetClasses();
  RegisterLoginClasses();
  RegisterStoresClasses();
  RegisterStoryClasses();
  RegisterBeginnerTutorialClasses();
  RegisterRecommendedTutorialClasses();
  RegisterAppClasses();
}

void ExposeClasses(engine::Lua& lua) {
  for (const engine::ClassInfo* type : engine::ClassInfo::All())
    if (type->IsScriptable()) lua.Add(type->Name());
  for (const engine::EnumInfo* type : engine::EnumInfo::All())
    if (type->IsScriptable()) lua.Add(type->Name());
}
