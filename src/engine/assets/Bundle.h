#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/LoadedAsset.h"
#include "engine/core/Convert.h"
#include "engine/core/Threads.h"

namespace engine {

class AssetRequest;
class BundleFile;
class BundleRequest;
class DecodedAssets;

// An open archive of assets, object templates and scenes; docs/content.md tells its form.
// The program makes a Content first.
//
//   Ref<Bundle> bundle = Bundle::Open(path);
//   Held<SceneObject> title = bundle->Load<SceneObject>("UI_Title");  // a template
//   SceneObject& window = SceneObject::Copy(*title);
//
// What nobody holds may go with Content::ReleaseUnused().
class Bundle : public Object {
 public:
  // From a file or a package address. None when it can't be read, or when a bundle that was built under the
  // same name is open; the log tells.
  static Ref<Bundle> Open(const std::string& path);
  // Asynchronous Open, done in a later frame.
  static std::shared_ptr<BundleRequest> OpenLater(const std::string& path);
  // In order of opening.
  static std::vector<Ref<Bundle>> All();
  static Ref<Bundle> Find(std::string_view name);

  // The name it was built under, whatever its file is called.
  const std::string& Name() const;
  std::string Label() const override { return Name(); }

  // Closes the bundle, and either destroys the assets loaded from it or leaves them alive.
  void Close(bool destroyAssets);

  // Reads all of it once. False, with an error in the log, when a file in it is missing or damaged.
  bool Verify() const;

  // Of all assets, in stored order.
  std::vector<std::string> AssetNames() const;
  bool Has(std::string_view name) const;  // an asset of exactly that name

  // What has exactly that name: the asset, or the first of its sub-assets, that is of the class. A template
  // also gives its components. None, without a log, when there is none. Loading twice gives the same asset.
  template <class T = Object>
  Ref<T> Load(std::string_view name) {
    return FromValue<Ref<T>>(Load(name, Wanted<T>()));
  }
  Ref<Object> Load(std::string_view name, const ClassInfo* type);  // null: of any class
  // The asset and all its sub-assets of the class, in stored order.
  template <class T = Object>
  std::vector<Ref<T>> LoadAll(std::string_view name) {
    std::vector<Ref<T>> all;
    for (const Ref<Object>& each : LoadAll(name, Wanted<T>())) all.push_back(FromValue<Ref<T>>(each));
    return all;
  }
  std::vector<Ref<Object>> LoadAll(std::string_view name, const ClassInfo* type);
  // Asynchronous Load and LoadAll: decodes on another thread and is done in a later frame.
  std::shared_ptr<AssetRequest> LoadLater(std::string_view name, const ClassInfo* type = nullptr);

  template <class T>
  static const ClassInfo* Wanted() {
    if (!std::is_same_v<T, Object> && !classOf<T>) throw ValueError("the wanted class is not registered");
    return classOf<T>;
  }

 private:
  friend class AssetRequest;
  friend class BundleRequest;
  friend class Content;
  friend class ContentLinks;
  friend class Resources;
  friend void Describe(Class<Bundle>& type);

  explicit Bundle(std::shared_ptr<const BundleFile> file);

  // Loads the asset unless it is loaded. Takes the maker if another thread has decoded it already.
  LoadedAsset& LoadAt(size_t index, AssetMaker decoded = nullptr);
  // For decoding assets on another thread; then they are made of it.
  std::shared_ptr<DecodedAssets> PrepareDecoding() const;
  void Make(DecodedAssets& decoded);

  std::shared_ptr<const BundleFile> file_;
  std::vector<LoadedAsset> loaded_;
  std::vector<bool> isLoading_;
};

// A bundle that is being opened. Poll Done() once a frame: that call finishes the load.
class BundleRequest {
 public:
  explicit BundleRequest(std::string path);

  bool Done();
  // None until done, or when it can't be opened.
  const Ref<Bundle>& Result() const { return bundle_; }

 private:
  int frame_;
  bool isDone_ = false;
  std::shared_ptr<const BundleFile> file_;
  Ref<Bundle> bundle_;
  Job job_;
};

// An asset that is being loaded. Poll Done() once a frame: that call finishes the load.
class AssetRequest {
 public:
  AssetRequest(Bundle& bundle, std::string_view name, const ClassInfo* type);

  bool Done();
  // None until done, or when the bundle has no such asset.
  Ref<Object> Result() const { return all_.empty() ? Ref<Object>() : all_.front().Reference(); }
  // With its sub-assets.
  const AssetObjects& All() const { return all_; }

 private:
  int frame_;
  bool isDone_ = false;
  Ref<Bundle> bundle_;
  std::vector<size_t> indices_;  // in the bundle
  const ClassInfo* type_;
  std::shared_ptr<DecodedAssets> decoded_;
  AssetObjects all_;
  Job job_;
};

}  // namespace engine
