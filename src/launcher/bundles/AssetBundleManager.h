#pragma once

#include <optional>
#include <string_view>

#include "app/pools/UT_PrefabPoolManager.h"
#include "engine/core/OrderedMap.h"
#include "engine/scene/Scene.h"
#include "launcher/bundles/AssetBundleLoadOperation.h"

struct LoadedAssetBundle {
  engine::Ref<engine::Bundle> m_AssetBundle;
  int m_ReferencedCount = 1;  // loads that no unload has matched yet
};

// Opens and closes the bundles of the content, each by the name it was built under, and loads assets out of
// them. Beside the copy that came with the package stands the newer one of a hot update, if there is one,
// under a name with its version. Both are open at once and counted apart.
class AssetBundleManager : public engine::Behaviour {
 public:
  using PrefabType = UT_PrefabPoolManager::PrefabType;
  enum class LogMode { All = 0, JustErrors = 1 };
  enum class LogType { Info = 0, Warning = 1, Error = 2 };

  static constexpr std::string_view m_kBundleExtension = ".bd";
  static constexpr std::string_view m_kLuaBundleExtension = ".lab";

  // Null while no scene has one.
  static engine::Ref<AssetBundleManager> Instance();
  static void ClearInstance();
  static constexpr bool UseAssetBundle = true;
  static void Log(LogType logType, std::string_view text);
  static inline LogMode m_LogMode = LogMode::JustErrors;

  // Starts to open the base bundles. Returns at once.
  void Init();

  // Each load takes a reference; the package copy is open some frames later, the hot update's on return.
  void LoadAssetBundle(const std::string& assetBundleName, bool isLoadingAssetBundleManifest);
  void LoadAssetBundle(PrefabType poolType);
  // One copy only: the hot update's, whose name is returned, or the package's.
  std::optional<std::string> LoadSceneAssetBundle(const std::string& assetBundleName,
                                                  bool isLoadingAssetBundleManifest);
  std::optional<std::string> LoadHeroAssetBundle(const std::string& assetBundleName,
                                                 bool isLoadingAssetBundleManifest);
  // All bundles into which a large one was split.
  void LoadBreakingAssetBundle(const std::string& kBaseName);
  // Closes what nobody needs any more; unloadImmediate also destroys what was loaded from it.
  void UnloadAssetBundle(const std::string& assetBundleName, bool unloadImmediate);
  void UnloadAssetBundle(PrefabType poolType, bool unloadImmediate);
  void UnloadSceneAssetBundleNoMatterReferenceCount(const std::string& assetBundleName);

  // Null unless it is open.
  const LoadedAssetBundle* GetLoadedAssetBundle(std::string_view assetBundleName) const;
  const LoadedAssetBundle* GetLoadedAssetBundle(PrefabType poolType) const;
  // Whether package copies are on their way.
  bool IsOpening() const { return !m_PendingReferences.Empty(); }
  // Whether the hot update's copy is open.
  bool HaveHotUpdateBundle(const std::string& kOldBundleName) const;
  bool HaveHotUpdateBundle(PrefabType ePrefabType) const;

  static std::string GetHotUpdateBundleName(const std::string& kBaseBundleName);
  static std::string GetHotUpdateBundlePath(const std::string& kBaseBundleName, bool bShort);
  static std::string GetBundlePath(const std::string& kAssetPath, bool bCompress, bool bPersistPath);
  // Empty for a kind without a bundle.
  static std::string getPrefabPoolBundleName(PrefabType type);
  static std::string getPrefabPoolBundleName(PrefabType type, std::string_view assetName);

  // For bundles that others have opened.
  void OnBundleLoaded(bool ok, engine::Bundle* ab, const std::string& abName);
  bool GetAllreadyLoadAsset();

  // ---- Assets out of open bundles. A null type matches any asset.

  // At once. By name from exactly that bundle, by kind from the package's copy.
  engine::Ref<engine::Object> LoadAsset(const std::string& assetBundleName, std::string_view assetName,
                                        const engine::ClassInfo* type);
  engine::Ref<engine::Object> LoadAsset(PrefabType poolType, std::string_view assetName,
                                        const engine::ClassInfo* type);
  template <class T, class Home>
  engine::Ref<T> LoadAsset(const Home& nameOrKind, std::string_view assetName) {
    return engine::FromValue<engine::Ref<T>>(LoadAsset(nameOrKind, assetName, engine::Bundle::Wanted<T>()));
  }
  // The hot update's copy of it, if there is one, else the package's.
  engine::Ref<engine::Object> LoadNewestAsset(PrefabType poolType, std::string_view assetName,
                                              const engine::ClassInfo* type);
  template <class T>
  engine::Ref<T> LoadNewestAsset(PrefabType poolType, std::string_view assetName) {
    return engine::FromValue<engine::Ref<T>>(
        LoadNewestAsset(poolType, assetName, engine::Bundle::Wanted<T>()));
  }
  std::vector<engine::Ref<engine::Object>> LoadAssetWithSubAssets(const std::string& assetBundleName,
                                                                  std::string_view assetName,
                                                                  const engine::ClassInfo* type);
  // From the hot update's copy only; ask HaveHotUpdateBundle first.
  engine::Ref<engine::Object> TryLoadAssetFromHotUpdate(PrefabType poolType, std::string_view assetName,
                                                        const engine::ClassInfo* type);
  // The same, but the simpler form "<name>_Low" on weak devices.
  engine::Ref<engine::Object> TryPreLoadAssetFromHotUpdate(PrefabType poolType, const std::string& assetName,
                                                           const engine::ClassInfo* type);
  // A model for the loading screen, whose bundle is opened on the spot.
  engine::Ref<engine::Object> PreInitLoad(PrefabType type, const std::string& resName);
  engine::Ref<engine::Object> PreInitLoadHero(PrefabType type, const std::string& resName) {
    return PreInitLoad(type, resName);
  }
  // The bytes of a script; none when it is missing or empty.
  std::optional<std::string> TryGetHotFixLuaFile(const std::string& kHotFixBundleName,
                                                 const std::string& kFileName) const;

  // In later frames; null when the bundle isn't open. By kind from the package's copy, but for characters:
  // theirs is the copy that LoadHeroAssetBundle has opened.
  std::shared_ptr<AssetBundleLoadAssetOperation> LoadAssetAsync(PrefabType poolType,
                                                                const std::string& assetName,
                                                                const engine::ClassInfo* type);
  std::shared_ptr<AssetBundleLoadAssetOperation> TryLoadAssetFromHotUpdateAsync(
      PrefabType poolType, const std::string& assetName, const engine::ClassInfo* type);
  std::shared_ptr<SubAssetsAsyncLoad> LoadSubAssetsAsync(const std::string& assetBundleName,
                                                         const std::string& assetName,
                                                         const engine::ClassInfo* type,
                                                         SubAssetsAsyncLoad::Callback kCB);
  // Waits for the bundle, so it never gives null.
  std::shared_ptr<AssetBundleLoadLevelOperation> LoadLevelAsync(const std::string& assetBundleName,
                                                                const std::string& levelName,
                                                                bool isAdditive);

  // The bundles of all scenes, in some frames after Init.
  std::vector<std::string> m_ScenesBundlesNameList;

 private:
  friend void Describe(engine::Class<AssetBundleManager>& type);

  void OnCreated() override { engine::Scenes::Keep(*Owner()); }
  void OnStep() override { Update(); }
  void Update();

  static bool _hasHotUpdateFile(const std::string& assetBundleName);
  void _loadPackageCopy(const std::string& assetBundleName);
  void _onPackageCopyLoaded(bool ok, engine::Bundle* bundle, const std::string& name);
  void _loadHotUpdateCopy(const std::string& assetBundleName);
  std::optional<std::string> _loadNewestCopy(const std::string& assetBundleName);
  engine::Ref<engine::Bundle> _openAtOnce(const std::string& name, const std::string& path);
  // A name that is registered keeps its record.
  void _register(engine::Bundle& bundle, int references = 1);
  void _unload(const std::string& assetBundleName, bool unloadImmediate, bool noMatterReferenceCount);
  void _release(const std::string& name, bool unloadImmediate, bool noMatterReferenceCount);
  // None, with an error in the log, when it isn't open.
  engine::Ref<engine::Bundle> _findOpen(const std::string& name) const;
  engine::Ref<engine::Object> _preInitLoad(const std::string& name, const std::string& path,
                                           const std::string& resName);
  template <class T>
  std::shared_ptr<T> _queue(std::shared_ptr<T> operation) {
    m_InProgressOperations.push_back(operation);
    return operation;
  }

  static std::string pro_BundlesConfigPath();  // of the list of scenes
  engine::Task _loadJsonConfig();
  void _parseFile(const std::string& kJson);

  engine::OrderedMap<std::string, LoadedAssetBundle> m_LoadedAssetBundles;
  // References to package copies that are being opened. At 0 the bundle is closed as soon as it is open.
  engine::OrderedMap<std::string, int> m_PendingReferences;
  std::vector<std::shared_ptr<AssetBundleLoadOperation>> m_InProgressOperations;
};
