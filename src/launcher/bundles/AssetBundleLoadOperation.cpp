/*
 * Implements the pieces of loading work that the bundle manager steps each frame: opening a
 * bundle, loading assets from it, and loading a scene. Update returning false only means that no
 * more steps are needed; the result may still be on its way, and IsDone tells when it has come.
 * Asset and scene operations find their bundle through the manager by name and wait until it is
 * registered there.
 */
#include "launcher/bundles/AssetBundleLoadOperation.h"

#include "engine/codecs/Text.h"
#include "launcher/bundles/AssetBundleManager.h"

using engine::Bundle;

// None while it isn't open.
static engine::Ref<Bundle> FindBundle(const std::string& name) {
  const LoadedAssetBundle* loaded = AssetBundleManager::Instance()->GetLoadedAssetBundle(name);
  return loaded ? loaded->m_AssetBundle : nullptr;
}

AssetBundleAsyncLoad::AssetBundleAsyncLoad(std::string kAssetBundleName, Callback kLoadCallback)
    : m_AssetBundleName(std::move(kAssetBundleName)), m_LoadCallback(std::move(kLoadCallback)) {
  const std::string path = AssetBundleManager::GetBundlePath(m_AssetBundleName, false, false);
  AssetBundleManager::Log(AssetBundleManager::LogType::Info, engine::Concat("Start Load:", path));
  // Opening begins in the constructor; Update only watches for its end.
  m_Request = Bundle::OpenLater(path);
}

bool AssetBundleAsyncLoad::Update() {
  if (!IsDone()) return true;
  Bundle* bundle = m_Request->Result();
  // Called once, on failure too, and then with false and a null bundle.
  m_LoadCallback(bundle != nullptr, bundle, m_AssetBundleName);
  return false;
}

AssetBundleLoadAssetOperationFull::AssetBundleLoadAssetOperationFull(std::string kAssetBundleName,
                                                                     std::string kAssetName,
                                                                     const engine::ClassInfo* kType)
    : m_AssetBundleName(std::move(kAssetBundleName)), m_AssetName(std::move(kAssetName)), m_Type(kType) {}

bool AssetBundleLoadAssetOperationFull::Update() {
  // A Stop before the bundle is open ends the wait, and IsDone becomes true without a request.
  if (m_Request || m_Stop) return false;
  const engine::Ref<Bundle> bundle = FindBundle(m_AssetBundleName);
  if (!bundle) return true;
  m_Request = bundle->LoadLater(m_AssetName, m_Type);
  return false;
}

engine::Ref<engine::Object> AssetBundleLoadAssetOperationFull::Asset() const {
  // A Stop after the load has begun doesn't cancel the request, but its result is withheld.
  if (m_Stop || !m_Request) return {};
  return m_Request->Result();
}

// The request reads m_AssetName, as the parameter has been moved from by then. This relies on
// m_AssetName being declared before m_Request.
SubAssetsAsyncLoad::SubAssetsAsyncLoad(Bundle& kBundle, std::string kAssetName,
                                       const engine::ClassInfo* kType, Callback kCallback)
    : m_AssetName(std::move(kAssetName)),
      m_Request(kBundle.LoadLater(m_AssetName, kType)),
      m_callback(std::move(kCallback)) {}

bool SubAssetsAsyncLoad::Update() {
  if (!IsDone()) return true;
  m_callback(m_AssetName, {m_Request->All().begin(), m_Request->All().end()});
  return false;
}

AssetBundleLoadLevelOperation::AssetBundleLoadLevelOperation(std::string kAssetBundleName,
                                                             std::string kLevelName, bool bIsAdditive)
    : m_AssetBundleName(std::move(kAssetBundleName)),
      m_LevelName(std::move(kLevelName)),
      m_IsAdditive(bIsAdditive) {}

bool AssetBundleLoadLevelOperation::Update() {
  // Keeps being stepped for as long as the bundle isn't open; the scene load is started once.
  if (!FindBundle(m_AssetBundleName)) return true;
  m_Request = m_IsAdditive ? engine::Scenes::LoadMore(m_LevelName) : engine::Scenes::Load(m_LevelName);
  return false;
}

bool AssetBundleLoadLevelOperation::IsDone() {
  return m_Request && m_Request->Done();
}
