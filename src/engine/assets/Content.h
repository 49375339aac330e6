#pragma once

#include <optional>

#include "engine/assets/Bundle.h"
#include "engine/scene/Scene.h"

namespace engine {

// All content of the running program: open bundles, built-in resources, object templates, and the scenes that
// Scenes loads. Made before the App, so that it outlives all objects:
//
//   RegisterSceneClasses();
//   Content content;
//   App app;
class Content final : public Object, private SceneSource {
 public:
  Content();
  ~Content() override;
  static Content& Current();

  // In the next frames, frees what no live object uses and no Held handle keeps.
  static void ReleaseUnused();

  // Where object templates are made. It never opens, so no hook of their components runs.
  Scene& Templates() { return *templates_; }

 private:
  friend class Bundle;
  friend class BundleRequest;
  friend class ContentLinks;
  friend class Resources;

  // None without a file, or when a bundle of that built name is open.
  Ref<Bundle> Add(std::shared_ptr<const BundleFile> file);
  void Remove(Bundle& bundle);
  Bundle* BuiltIn();  // null when the package has no resources
  void Sweep();

  // A scene that is read and decoded on another thread.
  class PendingScene;

  Bundle* BundleOf(const std::string& scene) const;  // null for a loose one

  bool Has(const std::string& scene) override;
  bool Prepare(const std::string& scene) override;
  void Build(const std::string& scene) override;

  std::vector<Owned<Bundle>> bundles_;
  std::optional<Owned<Bundle>> builtIn_;  // none until it was asked for
  std::vector<LoadedAsset> left_;         // alive though their bundles are closed
  Owned<Scene> templates_;
  OrderedMap<std::string, std::shared_ptr<PendingScene>> pendingScenes_;
  int lastRelease_ = 0;  // the frame in which it was asked for, or in which something was freed
};

// Finds assets in a bundle, if any, in the other open ones and among the built-in resources.
class ContentLinks : public AssetLinks {
 public:
  explicit ContentLinks(Bundle* home) : home_(home) {}
  Value Find(const Value::Map& reference) const override;

 private:
  Bundle* home_;
};

}  // namespace engine
