// What the client opens at its start, and the lists that tell of further bundles.
#include <filesystem>

#include "app/log/GS_GameLog.h"
#include "app/lua/LC_LuaManager.h"
#include "city/ground/CityMaze.h"
#include "engine/codecs/Json.h"
#include "engine/core/Log.h"
#include "engine/net/HttpRequest.h"
#include "engine/platform/Folders.h"
#include "launcher/bundles/AB_BundleHelper.h"
#include "launcher/bundles/AssetBundleManager.h"
#include "ui/core/UI_SpriteManager.h"
#include "world/data/LC_WorldStaticObjectManager.h"

using engine::Concat;
using engine::Log;

void AssetBundleManager::Init() {
  const auto load = [this](std::initializer_list<const char*> names) {
    for (const char* name : names) LoadAssetBundle(name, false);
  };
  RunTask(_loadJsonConfig());
  m_InProgressOperations.clear();
  m_PendingReferences.Clear();
  m_LoadedAssetBundles.Clear();
  load({"pt_shader.bd", "pt_common_normal.bd"});
  GetAllreadyLoadAsset();
  load({"loading.bd", "maincity_02.bd", LC_WorldStaticObjectManager::m_kWorldDataPBBundleName,
        CityMaze::m_kCityMazeBundleName});
  LoadBreakingAssetBundle(UI_SpriteManager::BASE_NAME);
  load({"pt_font.bd", "pt_art_character_dep.bd"});
  LC_LuaManager::InitLuaBundle();
  load({"pt_art_character_arms.bd", "pt_audio.bd", "pt_gfx.bd", "pt_logic.bd", "pt_model.bd", "pt_texture.bd",
        "pt_ui.bd", "pt_sprite.bd", "pt_art_city.bd", "pt_guide_rts.bd", "pt_gfx_rts.bd",
        "pt_setting_battle.bd", "pt_res_battle.bd"});
}

void AssetBundleManager::LoadBreakingAssetBundle(const std::string& kBaseName) {
  AB_BundleHelper::Instance()->GetBreakingBundleName(kBaseName,
                                                     {this, [this](const AB_BundleHelper::NameList& names) {
                                                        for (const std::string& name : names) {
                                                          const std::string bundle = engine::LowerCase(name);
                                                          if (!AB_BundleHelper::IsWorldSpriteBundle(bundle))
                                                            LoadAssetBundle(bundle, false);
                                                        }
                                                      }});
}

std::string AssetBundleManager::pro_BundlesConfigPath() {
  return Concat(AB_BundleHelper::GetPackageAssetPath(), "/wfs.json");
}

engine::Task AssetBundleManager::_loadJsonConfig() {
  GS_GameLog::LogFormat("Package folder:{0}", engine::Folders::Current().package);
  const std::shared_ptr<engine::HttpRequest> request = engine::StartWebRequest(pro_BundlesConfigPath());
  co_await request;
  if (request->Succeeded())
    _parseFile(request->Response()->body);
  else
    Log::Info(
        Concat("AssetBundleManager._loadJsonConfig'Wfs.json' error,error message:", request->ErrorText()));
}

void AssetBundleManager::_parseFile(const std::string& kJson) {
  if (kJson.empty()) return Log::Info("AssetBundleManager._parseFile error jsonconfig is null or empty");
  m_ScenesBundlesNameList.clear();
  try {
    const engine::Json config = engine::ReadJson(kJson);
    for (const engine::Json& scene : config.at("scenes").get_ref<const engine::Json::array_t&>()) {
      const std::filesystem::path path = scene.at("name").get<std::string>();
      m_ScenesBundlesNameList.push_back(engine::LowerCase(path.stem().string()) + ".bd");
    }
  } catch (const std::exception& error) {
    Log::Error(Concat(error.what(), " AssetBundleManager._parseFile error,jsontext: ", kJson));
  }
}
