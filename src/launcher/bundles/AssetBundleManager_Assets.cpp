// Assets out of open bundles.
#include "app/device/UT_PerformanceSettings.h"
#include "engine/assets/TextAsset.h"
#include "engine/codecs/Text.h"
#include "engine/scene/SceneObject.h"
#include "launcher/bundles/AssetBundleManager.h"

using engine::Bundle;
using engine::ClassInfo;
using engine::Concat;
using engine::Object;
using engine::Ref;

Ref<Bundle> AssetBundleManager::_findOpen(const std::string& name) const {
  const LoadedAssetBundle* loaded = GetLoadedAssetBundle(name);
  if (loaded && loaded->m_AssetBundle) return loaded->m_AssetBundle;
  Log(LogType::Error, Concat("Bundle not loaded yet:", name));
  return {};
}

Ref<Object> AssetBundleManager::LoadAsset(const std::string& assetBundleName, std::string_view assetName,
                                          const ClassInfo* type) {
  const Ref<Bundle> bundle = _findOpen(assetBundleName);
  return bundle ? bundle->Load(assetName, type) : nullptr;
}

Ref<Object> AssetBundleManager::LoadAsset(PrefabType poolType, std::string_view assetName,
                                          const ClassInfo* type) {
  return LoadAsset(getPrefabPoolBundleName(poolType), assetName, type);
}

Ref<Object> AssetBundleManager::LoadNewestAsset(PrefabType poolType, std::string_view assetName,
                                                const ClassInfo* type) {
  if (HaveHotUpdateBundle(poolType))
    if (const Ref<Object> newer = TryLoadAssetFromHotUpdate(poolType, assetName, type)) return newer;
  return LoadAsset(poolType, assetName, type);
}

std::vector<Ref<Object>> AssetBundleManager::LoadAssetWithSubAssets(const std::string& assetBundleName,
                                                                    std::string_view assetName,
                                                                    const ClassInfo* type) {
  const Ref<Bundle> bundle = _findOpen(assetBundleName);
  if (!bundle) return {};
  return bundle->LoadAll(assetName, type);
}

Ref<Object> AssetBundleManager::TryLoadAssetFromHotUpdate(PrefabType poolType, std::string_view assetName,
                                                          const ClassInfo* type) {
  return LoadAsset(GetHotUpdateBundleName(getPrefabPoolBundleName(poolType)), assetName, type);
}

Ref<Object> AssetBundleManager::TryPreLoadAssetFromHotUpdate(PrefabType poolType,
                                                             const std::string& assetName,
                                                             const ClassInfo* type) {
  const bool wantsLow =
      !assetName.ends_with("_Low") && UT_PerformanceSettings::GetQualityConfig() == UT_Helper::LOW_QUALITY;
  return TryLoadAssetFromHotUpdate(poolType, wantsLow ? assetName + "_Low" : assetName, type);
}

Ref<Object> AssetBundleManager::PreInitLoad(PrefabType type, const std::string& resName) {
  const std::string name = getPrefabPoolBundleName(type, resName);
  if (_hasHotUpdateFile(name)) {
    const Ref<Object> newer =
        _preInitLoad(GetHotUpdateBundleName(name), GetHotUpdateBundlePath(name, true), resName);
    if (newer) return newer;
  }
  return _preInitLoad(name, GetBundlePath(name, false, false), resName);
}

Ref<Object> AssetBundleManager::_preInitLoad(const std::string& name, const std::string& path,
                                             const std::string& resName) {
  Ref<Bundle> bundle = Bundle::Find(name);
  if (bundle)
    _register(*bundle);
  else
    bundle = _openAtOnce(name, path);
  return bundle ? bundle->Load(resName) : nullptr;
}

std::optional<std::string> AssetBundleManager::TryGetHotFixLuaFile(const std::string& kHotFixBundleName,
                                                                   const std::string& kFileName) const {
  const LoadedAssetBundle* loaded = GetLoadedAssetBundle(kHotFixBundleName);
  if (!loaded || !loaded->m_AssetBundle) return std::nullopt;
  const std::string name = kFileName.substr(0, kFileName.rfind('.'));
  const Ref<engine::TextAsset> script = loaded->m_AssetBundle->Load<engine::TextAsset>(name);
  if (!script || script->Text().empty()) return std::nullopt;
  std::string bytes = script->Bytes();
  engine::DestroyNow(script);
  return bytes;
}

std::shared_ptr<AssetBundleLoadAssetOperation> AssetBundleManager::LoadAssetAsync(
    PrefabType poolType, const std::string& assetName, const ClassInfo* type) {
  std::string name = getPrefabPoolBundleName(poolType, assetName);
  // Of a character's bundle only one copy is open.
  if (poolType == PrefabType::PT_ART_CHARACTER_SPLICE && !GetLoadedAssetBundle(name) &&
      HaveHotUpdateBundle(name))
    name = GetHotUpdateBundleName(name);
  if (!GetLoadedAssetBundle(name)) {
    Log(LogType::Warning, Concat("Must load bundle first:", name));
    return nullptr;
  }
  return _queue(std::make_shared<AssetBundleLoadAssetOperationFull>(name, assetName, type));
}

std::shared_ptr<AssetBundleLoadAssetOperation> AssetBundleManager::TryLoadAssetFromHotUpdateAsync(
    PrefabType poolType, const std::string& assetName, const ClassInfo* type) {
  const std::string name = GetHotUpdateBundleName(getPrefabPoolBundleName(poolType));
  Log(LogType::Info, Concat("Loading ", assetName, " from ", name, " bundle"));
  if (!GetLoadedAssetBundle(name)) return nullptr;
  return _queue(std::make_shared<AssetBundleLoadAssetOperationFull>(name, assetName, type));
}

std::shared_ptr<SubAssetsAsyncLoad> AssetBundleManager::LoadSubAssetsAsync(const std::string& assetBundleName,
                                                                           const std::string& assetName,
                                                                           const ClassInfo* type,
                                                                           SubAssetsAsyncLoad::Callback kCB) {
  Log(LogType::Info, Concat("Loading SubAssets ", assetName, " from ", assetBundleName, " bundle"));
  const LoadedAssetBundle* loaded = GetLoadedAssetBundle(assetBundleName);
  if (!loaded || !loaded->m_AssetBundle) {
    Log(LogType::Warning, Concat("Must load bundle first:", assetBundleName));
    return nullptr;
  }
  return _queue(
      std::make_shared<SubAssetsAsyncLoad>(*loaded->m_AssetBundle, assetName, type, std::move(kCB)));
}

std::shared_ptr<AssetBundleLoadLevelOperation> AssetBundleManager::LoadLevelAsync(
    const std::string& assetBundleName, const std::string& levelName, bool isAdditive) {
  Log(LogType::Info, Concat("Loading ", levelName, " from ", assetBundleName, " bundle"));
  return _queue(std::make_shared<AssetBundleLoadLevelOperation>(assetBundleName, levelName, isAdditive));
}
