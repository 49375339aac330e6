/*
 * Opens bundles and makes their assets on demand. Load, LoadAll, requests and references between
 * assets all end in LoadAt, which fills one slot of loaded_ per manifest entry and leaves a filled
 * slot alone. The asynchronous requests do file work in a job, then finish in Done on the polling
 * thread, where the objects are made. Content owns the open bundles.
 */
#include "engine/assets/Bundle.h"

#include "engine/assets/BundleFile.h"
#include "engine/assets/Content.h"
#include "engine/assets/DecodedAssets.h"
#include "engine/assets/ObjectTrees.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/platform/Folders.h"

namespace engine {
namespace {

std::string PathOf(const std::string& pathOrAddress) {
  return Folders::Current().PackageFile(pathOrAddress).value_or(pathOrAddress);
}

}  // namespace

Ref<Bundle> Bundle::Open(const std::string& path) {
  // A failed open gives a null file, which Add turns into no bundle.
  return Content::Current().Add(BundleFile::Open(PathOf(path)));
}

std::shared_ptr<BundleRequest> Bundle::OpenLater(const std::string& path) {
  return std::make_shared<BundleRequest>(PathOf(path));
}

std::vector<Ref<Bundle>> Bundle::All() {
  std::vector<Ref<Bundle>> all;
  for (const Owned<Bundle>& bundle : Content::Current().bundles_) all.push_back(bundle.get());
  return all;
}

Ref<Bundle> Bundle::Find(std::string_view name) {
  // Only bundles opened through Add are searched, so the built-in one isn't found here.
  for (const Owned<Bundle>& bundle : Content::Current().bundles_)
    if (bundle->Name() == name) return bundle.get();
  return {};
}

Bundle::Bundle(std::shared_ptr<const BundleFile> file)
    : file_(std::move(file)), loaded_(file_->Entries().size()), isLoading_(loaded_.size()) {}

const std::string& Bundle::Name() const {
  return file_->Name();
}

void Bundle::Close(bool destroyAssets) {
  // Destruction comes first, because Remove hands whatever is still there to the Content, where it
  // lives on. Remove also takes the bundle from its owner, so nothing may use its members after
  // that call.
  if (destroyAssets)
    for (LoadedAsset& asset : loaded_) asset.Destroy();
  Content::Current().Remove(*this);
}

bool Bundle::Verify() const {
  try {
    for (const BundleFile::Entry& entry : file_->Entries()) {
      const std::string bytes = file_->Read(entry);
      // Scenes are parsed as well as unpacked; of other kinds only the bytes are read, not
      // decoded. The first failure ends the check.
      if (entry.kind == BundleFile::sceneKind) ObjectTrees{bytes};
    }
    return true;
  } catch (const std::exception& error) {
    Log::Error("Can't read the bundle " + Name() + ": " + error.what());
    return false;
  }
}

std::vector<std::string> Bundle::AssetNames() const {
  std::vector<std::string> names;
  for (const BundleFile::Entry& entry : file_->Entries())
    if (entry.kind != BundleFile::sceneKind) names.push_back(entry.name);
  return names;
}

bool Bundle::Has(std::string_view name) const {
  // Scenes aren't indexed, so the name of a scene alone gives false.
  return !file_->IndicesOf(name).empty();
}

LoadedAsset& Bundle::LoadAt(size_t index, AssetMaker decoded) {
  LoadedAsset& asset = loaded_[index];
  if (asset.IsThere()) return asset;
  const BundleFile::Entry& entry = file_->Entries()[index];
  // Making an asset can come back here through ContentLinks::Find. If A refers to B and B to A,
  // the inner call for A ends here and returns the slot still empty, instead of recursing without
  // end.
  if (isLoading_[index]) {
    Log::Warning(entry.name + " in " + Name() + " refers to itself through others");
    return asset;
  }
  isLoading_[index] = true;
  // Decode reports its own failures and then returns a maker of nothing, so it can stay outside
  // the try block.
  const AssetMaker make = decoded ? std::move(decoded) : file_->Decode(entry);
  try {
    asset.Fill(make(ContentLinks(this)));
    auto* first = asset.IsThere() ? dynamic_cast<Asset*>(asset.Objects().front().Get()) : nullptr;
    // Templates are no Assets, so the cast gives null and they keep their names.
    if (first && first->Name().empty()) first->SetName(entry.name);
  } catch (const std::exception& error) {
    Log::Error("Can't load " + entry.name + " from " + Name() + ": " + error.what());
  }
  // Reached after a failure too. The slot is then still empty, so the next call tries again.
  isLoading_[index] = false;
  return asset;
}

std::shared_ptr<DecodedAssets> Bundle::PrepareDecoding() const {
  // A snapshot for the job, which then needn't read loaded_ while this thread changes it. The
  // shared file_ stays open for the job even if the bundle is closed.
  std::vector<bool> loaded;
  for (const LoadedAsset& asset : loaded_) loaded.push_back(asset.IsThere());
  return std::make_shared<DecodedAssets>(file_, std::move(loaded));
}

void Bundle::Make(DecodedAssets& decoded) {
  // An asset may have been made already, through a reference from an earlier one. LoadAt then
  // returns it and drops the maker.
  for (DecodedAssets::Decoded& each : decoded.Take()) LoadAt(each.index, std::move(each.make));
}

Ref<Object> Bundle::Load(std::string_view name, const ClassInfo* type) {
  for (const size_t index : file_->IndicesOf(name))
    if (Object* found = LoadAt(index).Find(type)) return found;
  return {};
}

std::vector<Ref<Object>> Bundle::LoadAll(std::string_view name, const ClassInfo* type) {
  // Holds the objects found so far while later entries load.
  AssetObjects all;
  for (const size_t index : file_->IndicesOf(name)) LoadAt(index).Collect(type, all);
  return {all.begin(), all.end()};
}

std::shared_ptr<AssetRequest> Bundle::LoadLater(std::string_view name, const ClassInfo* type) {
  return std::make_shared<AssetRequest>(*this, name, type);
}

void Describe(Class<Bundle>& type) {
  type.Property<&Bundle::Name>().Method<&Bundle::AssetNames>().Method<&Bundle::Close>();
}

// ---------------------------------------------------------------- requests

BundleRequest::BundleRequest(std::string path)
    : frame_(Clock::Frame()),
      job_(Job::Schedule([this, path = std::move(path)] { file_ = BundleFile::Open(path); })) {}

bool BundleRequest::Done() {
  // A request made in frame 10 stays unfinished throughout frame 10, even if its job ends at once;
  // from frame 11 on, the first call after the end of the job completes it.
  if (isDone_ || Clock::Frame() == frame_ || !job_.Finished()) return isDone_;
  isDone_ = true;
  // The file is null if opening failed. The request is done all the same, without a result.
  bundle_ = Content::Current().Add(std::move(file_));
  return true;
}

AssetRequest::AssetRequest(Bundle& bundle, std::string_view name, const ClassInfo* type)
    : frame_(Clock::Frame()),
      bundle_(&bundle),
      indices_(bundle.file_->IndicesOf(name)),
      type_(type),
      decoded_(bundle.PrepareDecoding()),
      job_(Job::Schedule([this] {
        for (const size_t index : indices_) decoded_->Add(index);
      })) {}

bool AssetRequest::Done() {
  if (isDone_ || Clock::Frame() == frame_ || !job_.Finished()) return isDone_;
  isDone_ = true;
  // The bundle may have been closed while the job ran; then the request ends with no objects.
  if (!bundle_) return true;
  bundle_->Make(*decoded_);
  // What was there when the request began, and so wasn't decoded, may have been released since.
  for (const size_t index : indices_) bundle_->LoadAt(index).Collect(type_, all_);
  return true;
}

}  // namespace engine
