#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/assets/Bundle.h"
#include "engine/core/Callback.h"

namespace engine {
class SceneLoad;
}

// Work that the bundle manager steps once a frame. A task may wait for it: co_await operation.
class AssetBundleLoadOperation {
 public:
  virtual ~AssetBundleLoadOperation() = default;
  // Whether it wants to be stepped again.
  virtual bool Update() = 0;
  // Whether its result may be taken.
  virtual bool IsDone() = 0;
  bool Done() { return IsDone(); }
};

// Opens the package copy of a bundle.
class AssetBundleAsyncLoad : public AssetBundleLoadOperation {
 public:
  using Callback = engine::Callback<void(bool ok, engine::Bundle* bundle, const std::string& name)>;

  AssetBundleAsyncLoad(std::string kAssetBundleName, Callback kLoadCallback);
  bool Update() override;
  bool IsDone() override { return m_Request->Done(); }

 private:
  std::string m_AssetBundleName;
  std::shared_ptr<engine::BundleRequest> m_Request;
  Callback m_LoadCallback;
};

// An asset that is being loaded.
class AssetBundleLoadAssetOperation : public AssetBundleLoadOperation {
 public:
  // None until done, and after Stop.
  template <class T = engine::Object>
  engine::Ref<T> GetAsset() const {
    return dynamic_cast<T*>(Asset().Get());
  }
  virtual void Stop() = 0;

 private:
  virtual engine::Ref<engine::Object> Asset() const = 0;
};

// Waits for the bundle, if need be.
class AssetBundleLoadAssetOperationFull : public AssetBundleLoadAssetOperation {
 public:
  AssetBundleLoadAssetOperationFull(std::string kAssetBundleName, std::string kAssetName,
                                    const engine::ClassInfo* kType);
  bool Update() override;
  bool IsDone() override { return m_Request ? m_Request->Done() : m_Stop; }
  void Stop() override { m_Stop = true; }

 private:
  engine::Ref<engine::Object> Asset() const override;

  std::string m_AssetBundleName;
  std::string m_AssetName;
  const engine::ClassInfo* m_Type;
  std::shared_ptr<engine::AssetRequest> m_Request;
  bool m_Stop = false;
};

// An asset with all its sub-assets.
class SubAssetsAsyncLoad : public AssetBundleLoadOperation {
 public:
  using Callback =
      engine::Callback<void(const std::string& assetName, std::vector<engine::Ref<engine::Object>> assets)>;

  SubAssetsAsyncLoad(engine::Bundle& kBundle, std::string kAssetName, const engine::ClassInfo* kType,
                     Callback kCallback);
  bool Update() override;
  bool IsDone() override { return m_Request->Done(); }

 private:
  std::string m_AssetName;
  std::shared_ptr<engine::AssetRequest> m_Request;
  Callback m_callback;
};

// A scene, as soon as its bundle is open.
class AssetBundleLoadLevelOperation : public AssetBundleLoadOperation {
 public:
  AssetBundleLoadLevelOperation(std::string kAssetBundleName, std::string kLevelName, bool bIsAdditive);
  bool Update() override;
  bool IsDone() override;

  std::shared_ptr<engine::SceneLoad> m_Request;  // none until the load has begun

 private:
  std::string m_AssetBundleName;
  std::string m_LevelName;
  bool m_IsAdditive;
};
