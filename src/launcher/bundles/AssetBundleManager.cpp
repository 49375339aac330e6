/*
 * Opens, counts and closes asset bundles, which may exist as a package copy and as a hot-update
 * copy with the version in its name. Package copies open in the background: requests made
 * meanwhile are counted in m_PendingReferences and move to m_LoadedAssetBundles when the bundle
 * arrives. Hot-update copies open within the call. Unloading takes the same two names and lowers
 * the counts, closing a bundle when none are left. Update must run for background work to finish.
 */
#include "launcher/bundles/AssetBundleManager.h"

#include "app/AppConst.h"
#include "app/device/UT_PerformanceSettings.h"
#include "app/log/GS_GameLog.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "engine/platform/Folders.h"
#include "engine/scene/Scene.h"
#include "launcher/config/GS_BuildConfigManager.h"
#include "launcher/hotupdate/GS_CDNManager.h"

using engine::Bundle;
using engine::Concat;

namespace {

engine::Ref<AssetBundleManager> instance;

// By kind; null for a kind that has no bundle.
constexpr const char* poolBundles[] = {
    "pt_logic.bd",
    "pt_gfx.bd",
    "pt_model.bd",
    "pt_ui.bd",
    "pt_audio.bd",
    "pt_texture.bd",
    "pt_terrain.bd",
    "pt_sprite.bd",
    "pt_deco.bd",
    "pt_art_world.bd",
    "pt_art_character_arms.bd",
    "",  // one for each of its assets
    nullptr,
    "cut_scene.bd",
    nullptr,
    "pt_art_city.bd",
    "pt_gfx_world.bd",
    "pt_gfx_rts.bd",
    "pt_guide_rts.bd",
    "pt_setting_battle.bd",
    "pt_res_battle.bd",
};

}  // namespace

engine::Ref<AssetBundleManager> AssetBundleManager::Instance() {
  // Searched for again as long as none is held, so ClearInstance makes the next call look for a
  // new one.
  if (!instance) instance = engine::Scenes::FindFirst<AssetBundleManager>();
  return instance;
}

void AssetBundleManager::ClearInstance() {
  instance = nullptr;
}

void AssetBundleManager::Log(LogType logType, std::string_view text) {
  const std::string line = Concat("[AssetBundleManager] ", text);
  // Errors are written in every mode, warnings and plain messages only in LogMode::All. The last
  // branch passes the bare text because its format already has the prefix.
  if (logType == LogType::Error)
    engine::Log::Error(line);
  else if (m_LogMode == LogMode::All && logType == LogType::Warning)
    engine::Log::Warning(line);
  else if (m_LogMode == LogMode::All)
    GS_GameLog::LogFormat("[AssetBundleManager] {0}", text);
}

// ---------------------------------------------------------------- names and places

std::string AssetBundleManager::GetHotUpdateBundleName(const std::string& kBaseBundleName) {
  // The extension decides where the version goes in. If it is ".bd" and the version is 1.2.3,
  // "pt_ui.bd" becomes "pt_ui_1.2.3.bd". A name without the extension comes back unchanged.
  const std::string_view extension =
      kBaseBundleName.find("lua/") != std::string::npos ? m_kLuaBundleExtension : m_kBundleExtension;
  const std::string& version = GS_BuildConfigManager::Instance()->pro_LocalVersion();
  return engine::ReplaceAll(kBaseBundleName, extension, Concat("_", version, extension));
}

std::string AssetBundleManager::GetHotUpdateBundlePath(const std::string& kBaseBundleName, bool bShort) {
  // bShort chooses the name with the version; otherwise the name is used as given.
  return Concat(GS_CDNManager::pro_HotUpdateBundlePersistPath(), "/",
                bShort ? GetHotUpdateBundleName(kBaseBundleName) : kBaseBundleName);
}

std::string AssetBundleManager::GetBundlePath(const std::string& kAssetPath, bool /*bCompress*/,
                                              bool bPersistPath) {
  const engine::Folders& folders = engine::Folders::Current();
  if (bPersistPath) return Concat(folders.Persistent(), "/PackageAssets/Android/", kAssetPath);
  return folders.PackageAddress("Android/" + kAssetPath);
}

std::string AssetBundleManager::getPrefabPoolBundleName(PrefabType type) {
  const auto kind = static_cast<size_t>(type);
  // The range is checked before the table is read. A kind past the end or with a null entry is
  // logged and gives an empty name.
  if (kind < std::size(poolBundles) && poolBundles[kind]) return poolBundles[kind];
  engine::Log::Error("Unknow prefab type");
  return {};
}

std::string AssetBundleManager::getPrefabPoolBundleName(PrefabType type, std::string_view assetName) {
  if (type != PrefabType::PT_ART_CHARACTER_SPLICE) return getPrefabPoolBundleName(type);
  // Spliced characters have a bundle per asset, so the name comes from the asset and not from the
  // table.
  const bool isHero = assetName.starts_with("HR");
  if (assetName.ends_with("_Low") && (isHero || assetName.starts_with("Loading")) &&
      UT_PerformanceSettings::GetQualityConfig() == UT_Helper::LOW_QUALITY)
    assetName.remove_suffix(4);
  // Runs after "_Low" is gone, so both endings can fall: at low quality "HR01_L_Low" becomes
  // "HR01_L" and then "hr01" plus the extension. At other qualities it keeps both, as it doesn't
  // end with "_L".
  if (assetName.ends_with("_L") && isHero) assetName.remove_suffix(2);
  return Concat(engine::LowerCase(assetName), m_kBundleExtension);
}

bool AssetBundleManager::_hasHotUpdateFile(const std::string& assetBundleName) {
  // The name is checked first; one that would lead out of the folder is never looked up on disk.
  return engine::Files::StaysInside(assetBundleName) &&
         engine::Files::Exists(GetHotUpdateBundlePath(assetBundleName, true));
}

// ---------------------------------------------------------------- opening

static void LogLoading(const char* what, bool isManifest, const std::string& name) {
  AssetBundleManager::Log(AssetBundleManager::LogType::Info,
                          Concat(what, isManifest ? "Manifest: " : ": ", name));
}

// Takes a reference on both copies where both exist. The package copy may still be opening on
// return, while the hot-update copy has been tried already. The hotfix bundle is sought only among
// the updates.
void AssetBundleManager::LoadAssetBundle(const std::string& assetBundleName,
                                         bool isLoadingAssetBundleManifest) {
  LogLoading("Loading Asset Bundle ", isLoadingAssetBundleManifest, assetBundleName);
  if (assetBundleName != AppConst::m_kHotfixBundleFileName) _loadPackageCopy(assetBundleName);
  if (_hasHotUpdateFile(assetBundleName)) _loadHotUpdateCopy(assetBundleName);
}

void AssetBundleManager::LoadAssetBundle(PrefabType poolType) {
  LoadAssetBundle(getPrefabPoolBundleName(poolType), false);
}

std::optional<std::string> AssetBundleManager::LoadSceneAssetBundle(const std::string& assetBundleName,
                                                                    bool isLoadingAssetBundleManifest) {
  LogLoading("Loading Asset Bundle ", isLoadingAssetBundleManifest, assetBundleName);
  return _loadNewestCopy(assetBundleName);
}

std::optional<std::string> AssetBundleManager::LoadHeroAssetBundle(const std::string& assetBundleName,
                                                                   bool isLoadingAssetBundleManifest) {
  LogLoading("Loading Hero Asset Bundle ", isLoadingAssetBundleManifest, assetBundleName);
  return _loadNewestCopy(assetBundleName);
}

// Uses one copy only, the update if possible. The result is the name under which the update is
// registered; nullopt means the package copy, which may not be open yet.
std::optional<std::string> AssetBundleManager::_loadNewestCopy(const std::string& assetBundleName) {
  if (_hasHotUpdateFile(assetBundleName)) {
    _loadHotUpdateCopy(assetBundleName);
    // The file's presence isn't enough, since it may fail to open. Only a registered bundle ends
    // the search, otherwise the package copy is taken.
    if (HaveHotUpdateBundle(assetBundleName)) return GetHotUpdateBundleName(assetBundleName);
  }
  _loadPackageCopy(assetBundleName);
  return std::nullopt;
}

void AssetBundleManager::_loadPackageCopy(const std::string& assetBundleName) {
  // Three cases: open, being opened, or neither. Two requests before the bundle arrives start one
  // operation and leave a pending count of 2, with which it is then registered.
  if (LoadedAssetBundle* loaded = m_LoadedAssetBundles.Find(assetBundleName)) {
    ++loaded->m_ReferencedCount;
  } else if (int* references = m_PendingReferences.Find(assetBundleName)) {
    ++*references;
  } else {
    m_PendingReferences.Set(assetBundleName, 1);
    _queue(std::make_shared<AssetBundleAsyncLoad>(
        assetBundleName, engine::Bind<&AssetBundleManager::_onPackageCopyLoaded>(this)));
  }
}

void AssetBundleManager::_onPackageCopyLoaded(bool ok, Bundle* ab, const std::string& name) {
  // The count may have dropped to 0 by now, if _release was called while the bundle was opening.
  const int references = m_PendingReferences[name];
  m_PendingReferences.Remove(name);
  // It may have been opened at once meanwhile, for the loading screen.
  const engine::Ref<Bundle> bundle = ok ? engine::Ref<Bundle>(ab) : Bundle::Find(name);
  if (!bundle) return Log(LogType::Error, Concat("Can't load AssetBundle ", name));
  Log(LogType::Info, Concat("BundleLoaded ", name));
  // A bundle registered by another path just gains the waiting references. If nobody wants it any
  // more, it is closed, but only when this load opened it; one found by name belongs to someone
  // else and stays.
  if (LoadedAssetBundle* loaded = m_LoadedAssetBundles.Find(bundle->Name()))
    loaded->m_ReferencedCount += references;
  else if (references > 0)
    _register(*bundle, references);
  else if (ok)
    bundle->Close(true);
}

void AssetBundleManager::_loadHotUpdateCopy(const std::string& assetBundleName) {
  const std::string name = GetHotUpdateBundleName(assetBundleName);
  // Counted under the name with the version, apart from the package copy's count.
  if (LoadedAssetBundle* loaded = m_LoadedAssetBundles.Find(name))
    ++loaded->m_ReferencedCount;
  else
    _openAtOnce(name, GetHotUpdateBundlePath(assetBundleName, true));
}

engine::Ref<Bundle> AssetBundleManager::_openAtOnce(const std::string& name, const std::string& path) {
  Log(LogType::Info, Concat("HotUpdate Bundle Start Load:", path));
  const engine::Ref<Bundle> bundle = Bundle::Open(path);
  // A damaged update must not stand in for the package's copy.
  const bool isUpdate = path.starts_with(GS_CDNManager::pro_HotUpdateBundlePersistPath());
  if (bundle && isUpdate && !bundle->Verify()) bundle->Close(true);
  if (bundle) {
    Log(LogType::Info, Concat("BundleLoaded ", name));
    _register(*bundle);
  } else {
    Log(LogType::Error, Concat("Can't load AssetBundle ", name));
  }
  return bundle;
}

void AssetBundleManager::_register(Bundle& bundle, int references) {
  // The key is the name the bundle itself reports, not the one it was requested by.
  m_LoadedAssetBundles.Add(bundle.Name(), {&bundle, references});
}

void AssetBundleManager::OnBundleLoaded(bool ok, Bundle* ab, const std::string& /*abName*/) {
  // Matches the callback of AssetBundleAsyncLoad, but takes no account of pending references.
  if (ok && ab) _register(*ab);
}

bool AssetBundleManager::GetAllreadyLoadAsset() {
  const std::vector<engine::Ref<Bundle>> open = Bundle::All();
  // Bundles opened before the manager was at work are adopted, so that later requests find them.
  // The result is true from six open bundles on.
  for (const engine::Ref<Bundle>& bundle : open) _register(*bundle);
  engine::Log::Warning(Concat("GetAllreadyLoadAsset ", open.size()));
  return open.size() > 5;
}

void AssetBundleManager::Update() {
  for (size_t i = 0; i < m_InProgressOperations.size();) {
    // Holds its own reference, because the step may run a callback that changes the list. An index
    // is used for the same reason, as iterators could become invalid.
    const std::shared_ptr<AssetBundleLoadOperation> operation = m_InProgressOperations[i];
    if (operation->Update())
      ++i;
    else
      std::erase(m_InProgressOperations, operation);
  }
}

// ---------------------------------------------------------------- closing

void AssetBundleManager::UnloadAssetBundle(const std::string& assetBundleName, bool unloadImmediate) {
  _unload(assetBundleName, unloadImmediate, false);
}

void AssetBundleManager::UnloadAssetBundle(PrefabType poolType, bool unloadImmediate) {
  _unload(getPrefabPoolBundleName(poolType), unloadImmediate, false);
}

void AssetBundleManager::UnloadSceneAssetBundleNoMatterReferenceCount(const std::string& assetBundleName) {
  _unload(assetBundleName, true, true);
}

void AssetBundleManager::_unload(const std::string& assetBundleName, bool unloadImmediate,
                                 bool noMatterReferenceCount) {
  // Mirrors the tests of LoadAssetBundle, so what was counted there is released here. That holds
  // only while the update file and the local version are the same as at loading.
  if (assetBundleName != AppConst::m_kHotfixBundleFileName)
    _release(assetBundleName, unloadImmediate, noMatterReferenceCount);
  if (_hasHotUpdateFile(assetBundleName))
    _release(GetHotUpdateBundleName(assetBundleName), unloadImmediate, noMatterReferenceCount);
}

void AssetBundleManager::_release(const std::string& name, bool unloadImmediate,
                                  bool noMatterReferenceCount) {
  int* pending = m_PendingReferences.Find(name);
  // With the count at 0, _onPackageCopyLoaded closes the bundle on arrival unless it is asked for
  // again before.
  if (pending && noMatterReferenceCount) *pending = 0;
  LoadedAssetBundle* loaded = m_LoadedAssetBundles.Find(name);
  if (!loaded) {
    // Not open yet: only the waiting count goes down, and never below 0. A name that is neither
    // open nor pending is ignored.
    if (pending && *pending > 0) --*pending;
    return;
  }
  // From a count of 2 the first release leaves 1 and the bundle stays; the second reaches 0 and
  // closes it. With noMatterReferenceCount the first one closes it.
  if (--loaded->m_ReferencedCount > 0 && !noMatterReferenceCount) return;
  if (loaded->m_AssetBundle) loaded->m_AssetBundle->Close(unloadImmediate);
  m_LoadedAssetBundles.Remove(name);
  Log(LogType::Info, Concat(name, " has been unloaded successfully"));
}

// ---------------------------------------------------------------- what is open

const LoadedAssetBundle* AssetBundleManager::GetLoadedAssetBundle(std::string_view assetBundleName) const {
  // Null also while the bundle is still being opened. The entry is removed with its last
  // reference, so the pointer shouldn't be kept past an unload.
  return m_LoadedAssetBundles.Find(assetBundleName);
}

const LoadedAssetBundle* AssetBundleManager::GetLoadedAssetBundle(PrefabType poolType) const {
  return GetLoadedAssetBundle(getPrefabPoolBundleName(poolType));
}

bool AssetBundleManager::HaveHotUpdateBundle(const std::string& kOldBundleName) const {
  // Tells whether the update is open, not whether its file exists.
  return GetLoadedAssetBundle(GetHotUpdateBundleName(kOldBundleName));
}

bool AssetBundleManager::HaveHotUpdateBundle(PrefabType ePrefabType) const {
  return HaveHotUpdateBundle(getPrefabPoolBundleName(ePrefabType));
}

void Describe(engine::Class<AssetBundleManager>& type) {
  type.Base<engine::Behaviour>();
}
