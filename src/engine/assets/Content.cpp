/*
 * Owns the open bundles, the built-in one and the assets that closed bundles left behind, and
 * supplies Scenes with scenes. A scene is read and parsed in a job, then built on the calling
 * thread, where ContentLinks loads the assets it refers to. One Content at a time is current, and
 * the static functions and Bundle work through it. Unused assets are dropped by a sweep that
 * repeats over several frames.
 */
#include "engine/assets/Content.h"

#include <algorithm>

#include "engine/assets/BundleFile.h"
#include "engine/assets/DecodedAssets.h"
#include "engine/assets/ObjectTrees.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "engine/platform/Folders.h"
#include "engine/scene/App.h"

namespace engine {

static Content* current = nullptr;

static std::string LooseScene(const std::string& name) {
  // "menu" gives "scenes/menu.json" in the package folder. A name that would lead out of the
  // folder gives an empty path.
  return Files::StaysInside(name) ? Folders::Current().package + "/scenes/" + name + ".json" : std::string();
}

class Content::PendingScene {
 public:
  // From a bundle, or from a loose file without one.
  PendingScene(const std::string& scene, Bundle* bundle)
      : bundle_(bundle), assets_(bundle ? bundle->PrepareDecoding() : nullptr) {
    // The job shares the file itself, so closing the bundle meanwhile doesn't take it away.
    // FindScene can't give null here, because BundleOf chose the bundle by that very scene.
    job_ = Job::Schedule([this, scene, file = bundle ? bundle->file_ : nullptr] {
      try {
        const std::string text = file ? file->Read(*file->FindScene(scene)) : Files::Read(LooseScene(scene));
        trees_.emplace(text);
        if (assets_) assets_->AddNamedIn(text);
      } catch (const std::exception& error) {
        // If reading or parsing failed, trees_ stays empty and Build makes no objects.
        Log::Error("Can't load the scene " + scene + ": " + error.what());
      }
    });
  }

  bool IsFrom(const Bundle& bundle) const { return bundle_ == &bundle; }
  bool IsReady() const { return job_.Finished(); }
  void Build() {
    // The job writes trees_ and fills assets_, so neither may be touched before it has ended.
    job_.Wait();
    // Decoded assets are made before the trees, whose references then find them loaded. If the
    // bundle was closed in the meantime, bundle_ is none and this is skipped.
    if (bundle_) bundle_->Make(*assets_);
    if (trees_) trees_->Build(ContentLinks(bundle_));
  }

 private:
  Ref<Bundle> bundle_;
  std::shared_ptr<DecodedAssets> assets_;
  std::optional<ObjectTrees> trees_;
  Job job_;
};

Content::Content() : templates_(Make<Scene>("templates")) {
  current = this;
  Scenes::SetSource(this);
}

Content::~Content() {
  while (!bundles_.empty()) bundles_.back()->Close(true);
  // The built-in bundle isn't in bundles_, so the loop above doesn't reach it.
  if (Bundle* builtIn = builtIn_ ? builtIn_->get() : nullptr)
    for (LoadedAsset& asset : builtIn->loaded_) asset.Destroy();
  for (LoadedAsset& asset : left_) asset.Destroy();
  builtIn_.reset();
  Scenes::SetSource(nullptr);
  // Close calls Current(), which throws once this is null, so the bundles must be gone by now.
  current = nullptr;
  FreeReleased();
}

Content& Content::Current() {
  if (!current) throw std::logic_error("the program has made no Content");
  return *current;
}

Ref<Bundle> Content::Add(std::shared_ptr<const BundleFile> file) {
  if (!file) return {};
  if (Bundle::Find(file->Name())) {
    Log::Error("A bundle named " + file->Name() + " is open already");
    return {};
  }
  // The constructor is private to Bundle and its friends, hence the plain new; the list takes
  // ownership at once.
  return bundles_.emplace_back(new Bundle(std::move(file))).get();
}

void Content::Remove(Bundle& bundle) {
  // Assets that outlive their bundle move to left_, where Sweep and the destructor still reach
  // them.
  for (LoadedAsset& asset : bundle.loaded_)
    if (asset.IsThere()) left_.push_back(std::move(asset));
  for (const auto& [scene, pending] : pendingScenes_)
    if (pending->IsFrom(bundle)) pendingScenes_.Remove(scene);
  // Comes last, because the list owns the bundle and the reference is of no use afterwards.
  std::erase_if(bundles_, [&](const Owned<Bundle>& each) { return each.get() == &bundle; });
}

Bundle* Content::BuiltIn() {
  // The optional tells "not looked for yet" from "there is none": it is filled even if the file is
  // missing or unreadable, so the search happens once.
  if (!builtIn_) {
    builtIn_.emplace();
    const std::string path = Folders::Current().package + "/resources.bd";
    if (const auto file = Files::Exists(path) ? BundleFile::Open(path) : nullptr)
      builtIn_->reset(new Bundle(file));
  }
  return builtIn_->get();
}

// ---------------------------------------------------------------- what nobody uses

void Content::ReleaseUnused() {
  Current().lastRelease_ = Clock::Frame();
  App::Current().At(App::Phase::Input).Add(Bind<&Content::Sweep>(&Current()));
}

void Content::Sweep() {
  bool isAnyGone = false;
  const auto sweep = [&](std::vector<LoadedAsset>& assets) {
    for (LoadedAsset& asset : assets) isAnyGone |= asset.DropUnused();
  };
  for (const Owned<Bundle>& bundle : bundles_) sweep(bundle->loaded_);
  if (Bundle* builtIn = builtIn_ ? builtIn_->get() : nullptr) sweep(builtIn->loaded_);
  sweep(left_);
  // Only left_ shrinks. The slots of a bundle must stay, since their positions are the indices of
  // its entries.
  std::erase_if(left_, [](const LoadedAsset& asset) { return !asset.IsThere(); });
  // What is destroyed lets go of others at the end of the frame, so it looks again after that.
  if (isAnyGone) lastRelease_ = Clock::Frame();
  // With a release in frame 10 and nothing dropped, the sweep still runs in frame 11 and removes
  // itself in frame 12. A drop in frame 11 moves that to frame 13 at the earliest.
  if (Clock::Frame() > lastRelease_ + 1)
    App::Current().At(App::Phase::Input).Remove(Bind<&Content::Sweep>(this));
}

// ---------------------------------------------------------------- scenes

Bundle* Content::BundleOf(const std::string& scene) const {
  // If several open bundles have the scene, the one opened first is taken.
  const auto found = std::ranges::find_if(
      bundles_, [&](const Owned<Bundle>& bundle) { return bundle->file_->FindScene(scene); });
  return found == bundles_.end() ? nullptr : found->get();
}

bool Content::Has(const std::string& scene) {
  // A scene in a bundle goes before a loose file of the same name.
  return BundleOf(scene) || Files::Exists(LooseScene(scene));
}

bool Content::Prepare(const std::string& scene) {
  std::shared_ptr<PendingScene>& pending = pendingScenes_[scene];
  // The first call starts the job and later ones only poll it. A load that failed counts as ready
  // too.
  if (!pending) pending = std::make_shared<PendingScene>(scene, BundleOf(scene));
  return pending->IsReady();
}

void Content::Build(const std::string& scene) {
  // Starts the load if nobody has; Build of the pending scene then waits for it.
  Prepare(scene);
  // The copy keeps the scene alive after its removal from the map. It is removed before it is
  // built, so the next Prepare of that name loads it afresh.
  const std::shared_ptr<PendingScene> pending = pendingScenes_[scene];
  pendingScenes_.Remove(scene);
  pending->Build();
}

// ---------------------------------------------------------------- references

// The asset, or one of its sub-assets by name.
static Object* FindPart(const LoadedAsset& asset, const Value* part) {
  // Without a part, the first object is taken, which is the asset itself.
  for (const Held<Object>& each : asset.Objects())
    if (each && (!part || each->Label() == part->Text())) return each;
  return nullptr;
}

Value ContentLinks::Find(const Value::Map& reference) const {
  const Value* resource = reference.Find("$resource");
  const Value* name = resource ? resource : reference.Find("$asset");
  const Value* other = reference.Find("bundle");
  const Value* part = reference.Find("part");
  if (!name) {
    // begin() needs at least one entry; Resolve passes only maps that have one.
    Log::Warning("Unknown reference " + reference.begin()->first);
    return {};
  }

  // {"$asset": "icons", "bundle": "ui", "part": "ok"} looks in the open bundle "ui" for "icons",
  // and there for the object labelled "ok". Without "bundle" the home bundle is searched, which a
  // loose scene doesn't have. With "$resource" the built-in bundle is used, whatever "bundle"
  // says.
  const Ref<Bundle> bundle = resource ? Ref<Bundle>(Content::Current().BuiltIn())
                             : other  ? Bundle::Find(other->Text())
                                      : Ref<Bundle>(home_);
  if (bundle)
    for (const size_t index : bundle->file_->IndicesOf(name->Text())) {
      LoadedAsset& asset = bundle->LoadAt(index);
      if (Object* found = FindPart(asset, part)) {
        if (!dynamic_cast<Asset*>(found)) asset.Keep();  // fields don't hold templates
        return found;
      }
    }
  const std::string where = bundle ? bundle->Name() : other ? other->Text() : "the package";
  Log::Warning("There is no asset " + name->Text() + (part ? " with " + part->Text() : "") + " in " + where);
  return {};
}

}  // namespace engine
