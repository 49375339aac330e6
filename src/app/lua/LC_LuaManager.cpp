/*
 * Owns the Lua state and brings it up in one of two ways. Instance() does it all at once through
 * Init, while the AsyncInitLua steps register the classes on another thread and run the global
 * script later. Both share m_bAsyncLoadFinish: until it is true LuaState() gives null, and DoFile,
 * GetFunction and LuaGC return empty results. The script bundles have to be open before the global
 * script is required, because the loader reads from open bundles only.
 */
#include "app/lua/LC_LuaManager.h"

#include <algorithm>

#include "app/lua/GameClasses.h"
#include "app/lua/LuaConst.h"
#include "app/lua/ScriptMessages.h"
#include "engine/codecs/Text.h"
#include "engine/core/Clock.h"
#include "engine/core/Convert.h"
#include "engine/core/Singletons.h"
#include "engine/lua/Libraries.h"
#include "launcher/bundles/AssetBundleManager.h"

using engine::Singletons;

std::atomic<bool> LC_LuaManager::m_bAsyncLoadFinish = false;

// In the folder "lua" and with the scripts' extension.
static constexpr const char* AllLuaFileList[] = {
    "lua",
    "lua_as",
    "lua_cjson",
    "lua_logic",
    "lua_logic_condition",
    "lua_lpeg",
    "lua_luaconfigs",
    "lua_misc",
    "lua_pbc",
    "lua_protobuf",
    "lua_system",
    "lua_system_reflection",
    "lua_ui",
    "lua_ui_activity",
    "lua_ui_buff",
    "lua_ui_black_market",
    "lua_ui_backpack",
    "lua_ui_beginnertutorial",
    "lua_ui_building",
    "lua_ui_concentration",
    "lua_ui_gift_package",
    "lua_ui_hero",
    "lua_ui_kingwar",
    "lua_ui_cutscene",
    "lua_ui_league",
    "lua_ui_leaguecenter",
    "lua_ui_leaguecity",
    "lua_ui_mail",
    "lua_ui_prison",
    "lua_ui_pushmap",
    "lua_ui_radar",
    "lua_ui_rank",
    "lua_ui_resources",
    "lua_ui_setting",
    "lua_ui_skill",
    "lua_ui_statue",
    "lua_ui_task",
    "lua_ui_uicomponent",
    "lua_ui_unit_config",
    "lua_ui_vip",
    "lua_values",
    "lua_utility",
    "lua_ui_seven_day_challenge",
    "lua_ui_battle",
    "lua_ui_main_city_skin",
    "lua_ui_walfare",
    "lua_ui_drawcard",
    "lua_ui_equip",
    "lua_ui_beginnermission",
    "lua_system_injection",
};
// Adding or removing a name stops the build until this count is changed too.
static_assert(std::size(AllLuaFileList) == 50);

static std::string BundleOf(const char* name) {
  return engine::Concat("lua/", name, AssetBundleManager::m_kLuaBundleExtension);
}

// During an asynchronous start the manager already exists, so this returns it without calling
// Init, and its LuaState() may still be null.
LC_LuaManager* LC_LuaManager::Instance() {
  if (!Singletons::Has<LC_LuaManager>()) engine::PerGame<LC_LuaManager>()->Init();
  return engine::PerGame<LC_LuaManager>();
}

LC_LuaManager::~LC_LuaManager() {
  // reset() clears the pointer before it deletes the state, so LuaState() is already null while
  // finalizers run.
  m_kLuaState.reset();  // so that what the scripts' finalizers call finds no state
}

void LC_LuaManager::AsyncInitLua_1() {
  if (!Singletons::Has<LC_LuaManager>()) engine::PerGame<LC_LuaManager>()->AsyncInitLua_2();
}

void LC_LuaManager::AsyncInitLua_2() {
  // The flag is static and outlives a manager, so it may still be true from an earlier start.
  m_bAsyncLoadFinish = false;
  m_kLuaState = std::make_unique<engine::Lua>();
  // Done before the other thread begins, so that the two don't work on the state together.
  OpenLibs();
  m_kLuaState->RegisterAside([lua = m_kLuaState.get()] {
    ExposeClasses(*lua);
    // Pairs with the acquire in IsAsyncLoadFinish: a thread that sees true also sees the
    // registered classes.
    m_bAsyncLoadFinish.store(true, std::memory_order_release);
  });
}

// Call it only once IsAsyncLoadFinish is true, since it uses the state directly and doesn't check.
void LC_LuaManager::AsyncInitLua_3() {
  m_kLuaState->Require(m_kGlobalScript);
}

void LC_LuaManager::Init() {
  m_kLuaState = std::make_unique<engine::Lua>();
  OpenLibs();
  ExposeClasses(*m_kLuaState);
  m_bAsyncLoadFinish = true;
  m_kLuaState->Require(m_kGlobalScript);
}

// All that scripts have of the socket library: only the debugger has to connect.
static engine::Value SocketClock() {
  // Seconds with their fraction: 1500 milliseconds give 1.5.
  const engine::Callback<double()> now = [] { return engine::WallClock::UtcMilliseconds() / 1000.0; };
  return engine::Value(engine::Value::Map{{"gettime", engine::ToValue(now)}});
}

void LC_LuaManager::OpenLibs() {
  const engine::LuaTable modules = m_kLuaState->LoadedModules();
  modules.Set("pb", ScriptMessages());
  // Both names get the same table and so share one loaded schema; a second ScriptMessages() would
  // have its own.
  modules.Set("protobuf_c", modules.Get("pb"));
  if (LuaConst::openLuaDebugger)
    m_kLuaState->Preload("socket.core", luaopen_socket_core);
  else if (LuaConst::openLuaSocket)
    modules.Set("socket.core", SocketClock());
}

void LC_LuaManager::InitLuaBundle() {
  for (const char* name : AllLuaFileList)
    AssetBundleManager::Instance()->LoadAssetBundle(BundleOf(name), false);
}

// One bundle that doesn't load keeps this false.
bool LC_LuaManager::IsBundleLoadFinish() {
  return std::ranges::all_of(AllLuaFileList, [](const char* name) {
    return AssetBundleManager::Instance()->GetLoadedAssetBundle(BundleOf(name));
  });
}

engine::Value LC_LuaManager::DoFile(const std::string& kFileName) {
  engine::Lua* lua = LuaState();
  return lua ? lua->Run(kFileName) : engine::Value();
}

engine::LuaFunction LC_LuaManager::GetFunction(std::string_view kName) const {
  const engine::Lua* lua = LuaState();
  return lua ? lua->Function(kName) : engine::LuaFunction();
}

int LC_LuaManager::LuaGC(int what, int data) {
  engine::Lua* lua = LuaState();
  return lua ? lua->Collect(static_cast<engine::Lua::Collector>(what), data) : 0;
}

void LC_LuaManager::OnQuit() {
  Singletons::Drop<LC_LuaManager>();  // waits for the registration as it goes
}
