#include "app/lua/GameClasses.h"

#include <string>
#include <unordered_set>

#include "app/Classes.h"
#include "app/device/Classes.h"
#include "app/devtools/Classes.h"
#include "app/helpers/Classes.h"
#include "app/lua/Classes.h"
#include "app/scenes/Classes.h"
#include "app/time/Classes.h"
#include "battle/Classes.h"
#include "city/Classes.h"
#include "config/Classes.h"
#include "engine/core/Class.h"
#include "engine/lua/Lua.h"
#include "launcher/bundles/Classes.h"
#include "launcher/hotupdate/Classes.h"
#include "launcher/pools/Classes.h"
#include "launcher/telemetry/Classes.h"
#include "net/Classes.h"
#include "net/login/Classes.h"
#include "protocol/Classes.h"
#include "render/camera/Classes.h"
#include "render/effects/Classes.h"
#include "stores/Classes.h"
#include "tutorial/chapter/Classes.h"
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
  RegisterCameraClasses();
  RegisterEffectsClasses();
  RegisterCityClasses();
  RegisterWorldClasses();
  RegisterBattleClasses();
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
  RegisterAppClasses();
}

// With everything that is named within them.
static const std::unordered_set<std::string_view> exposed = {
    // The player's state
    "GameMain", "AS_Base", "AS_League", "AS_UserInfo",
    // The game's logic
    "LC_AccountController", "LC_BattleManager", "LC_BeginnerMissionManager", "LC_BeginnerTutorialManager",
    "LC_Building_Base", "LC_ChatController", "LC_ChatTitle", "LC_CutSceneManager", "LC_CutScene_Base",
    "LC_CutScene_LuaScript", "LC_CutScene_TimeLine", "LC_DBHelper", "LC_DBManager", "LC_DrawCardDirector",
    "LC_ECSBattleManager", "LC_Earth_Controller", "LC_GlobalActionManager", "LC_GlobalAction_Base",
    "LC_Helper", "LC_HotRemindManager", "LC_LeagueBoxManager", "LC_LeagueIndependDataManager",
    "LC_LeagueInfoManager", "LC_LuaComponent", "LC_MainCityEventObject", "LC_RTSBattleManager",
    "LC_RecTutorialManager", "LC_SceneBase", "LC_SceneManager", "LC_Scene_MainCity", "LC_Scene_World",
    "LC_Semaphore", "LC_SemaphoreGroup", "LC_SemaphoreManager", "LC_StatueObject", "LC_StoryTalkSection",
    "LC_TutorialSectionData", "LC_UserInfoManager", "LC_WebManager", "LC_WorldManager",
    "LC_WorldStaticObjectManager",
    // Screens
    "UI_Base", "UI_DragFollow", "UI_GlobalParameters", "UI_Grey", "UI_Helper", "UI_IncreaseAssetAnimation",
    "UI_MainCitySkinScaleScroll", "UI_Manager", "UI_RendenderTextureListener", "UI_SelectionEntry",
    "UI_SpriteManager", "UI_TipManager", "UI_ZireraIcon", "ExProgressBar", "InlineText", "PushSwitchBtn",
    "ScrollController", "UnderLineBtn",
    // Network
    "NW_DataForm", "NW_NetworkManager", "NW_Param_Base", "NW_Param_Int", "NW_Param_LuaPB", "NW_Param_String",
    "NW_Param_UInt", "NW_Param_ULong", "NW_Task",
    // Helpers
    "UT_AnimaManager", "UT_ClipboardTools", "UT_Helper", "UT_Line", "UT_Math", "UT_PerformanceSettings",
    "UT_Shape_Circle", "UT_Shape_Fan", "UT_Shape_Rect", "UT_PrefabLoadingTask", "UT_PrefabPoolManager",
    "UT_ReportManagerImpl", "UT_SimpleAnimation", "UT_SystemInformation", "UT_TextTimer", "UT_TimeManager",
    "Util",
    // Rendering and sound
    "RD_Gfx", "RD_Helper", "RD_ModelBase.ResourcesQuality", "RD_VisibleBase", "RD_Visible_Animator",
    "AD_AudioManager",
    // Others
    "ApplicationManager", "AnimationName", "FW_Manager", "HotRemindDefine", "Protocol",

    // The engine's
    "Component", "Behaviour", "SceneObject", "Transform", "RectTransform", "Camera", "Physics", "RayHit",
    "Collider", "BoxCollider", "MeshCollider", "Texture", "RenderTexture", "Sprite", "Shader", "Material",
    "Renderer", "MeshRenderer", "SpriteRenderer", "Animator", "Font", "Anchor", "Axis", "FontStyle", "UiPart",
    "Canvas", "CanvasGroup", "Graphic", "MeshGraphic", "Text", "Image", "TextureImage", "MeshEffect",
    "Shadow", "LayoutGroup", "LineGroup", "HorizontalGroup", "VerticalGroup", "GridGroup", "LayoutElement",
    "Selectable", "Button", "Toggle", "ToggleGroup", "Slider", "InputField", "ScrollView", "RowList",
    "SnapScroller", "Ease", "Tween", "Tweens", "TweenAnimation", "Sequence", "SequenceTrack"};

static bool IsExposed(std::string_view name) {
  return exposed.contains(name) || exposed.contains(name.substr(0, name.find('.'))) ||
         name.starts_with("CF_");  // the rows of all tables
}

void ExposeClasses(engine::Lua& lua) {
  for (const engine::ClassInfo* type : engine::ClassInfo::All())
    if (IsExposed(type->Name())) lua.Add(type->Name());
  for (const engine::EnumInfo* type : engine::EnumInfo::All())
    if (IsExposed(type->Name())) lua.Add(type->Name());
}
