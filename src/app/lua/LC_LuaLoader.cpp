/*
 * Turns a script's name into its bytes. The constructor hands ReadFile to the engine as the source
 * of scripts. ReadFile answers from the cache that PreloadLuaFile fills, and otherwise has PlaceOf
 * work out bundle and asset and _readBundle fetch the bytes. ReadFile itself stores nothing, so a
 * script that wasn't preloaded is read anew on each request.
 */
#include "app/lua/LC_LuaLoader.h"

#include "engine/assets/TextAsset.h"
#include "engine/codecs/Text.h"
#include "engine/lua/Lua.h"
#include "engine/scene/SceneObject.h"
#include "launcher/bundles/AssetBundleManager.h"

LC_LuaLoader::LC_LuaLoader() {
  // The callback keeps this loader's address, so the destructor has to take it back.
  engine::Lua::SetSource([this](const std::string& name) { return ReadFile(name); });
}
LC_LuaLoader::~LC_LuaLoader() {
  engine::Lua::SetSource(nullptr);
}

std::optional<std::string> LC_LuaLoader::ReadFile(const std::string& kFileName) const {
  if (const LuaFileCache* cached = m_kFileCache.Find(kFileName)) return cached->m_kRawBytes;
  return _readBundle(kFileName);
}

bool LC_LuaLoader::PreloadLuaFile(const std::string& kFileName) {
  if (m_kFileCache.Find(kFileName)) return false;
  // A miss is kept as well: later reads return none, even once the bundle is open.
  m_kFileCache[kFileName] = {_readBundle(kFileName)};
  return true;
}

LC_LuaLoader::Place LC_LuaLoader::PlaceOf(const std::string& kFileName) {
  std::string bundle = "lua";
  std::string asset = kFileName;
  const size_t slash = kFileName.rfind('/');
  // A name without a folder stays in the bundle "lua": "lua_Global" becomes lua_Global.lua there.
  // Only the folder is lowercased.
  if (slash != std::string::npos && slash > 0) {
    const std::string folder = engine::LowerCase(std::string_view(kFileName).substr(0, slash));
    bundle += "_" + engine::ReplaceAll(folder, "/", "_");
    asset = kFileName.substr(slash + 1);
  }
  if (!asset.ends_with(".lua")) asset += ".lua";
  return {engine::Concat("lua/", bundle, AssetBundleManager::m_kLuaBundleExtension), asset};
}

std::optional<std::string> LC_LuaLoader::_readBundle(const std::string& kFileName) {
  const AssetBundleManager* bundles = AssetBundleManager::Instance();
  if (!bundles) return std::nullopt;
  auto [bundleName, assetName] = PlaceOf(kFileName);
  if (bundles->HaveHotUpdateBundle(bundleName)) {
    const std::string newer = AssetBundleManager::GetHotUpdateBundleName(bundleName);
    // Of the configurations a hot update holds only those that have changed.
    if (newer.find("lua/lua_luaconfigs") == std::string::npos)
      bundleName = newer;
    else if (std::optional<std::string> bytes = bundles->TryGetHotFixLuaFile(newer, assetName))
      return bytes;
  }

  const LoadedAssetBundle* loaded = bundles->GetLoadedAssetBundle(bundleName);
  if (!loaded || !loaded->m_AssetBundle) return std::nullopt;
  engine::TextAsset* script = loaded->m_AssetBundle->Load<engine::TextAsset>(assetName);
  if (!script) return std::nullopt;
  std::string bytes = script->Bytes();
  // The bytes were copied out before, so the asset can go at once.
  engine::DestroyNow(script);
  return bytes;
}
