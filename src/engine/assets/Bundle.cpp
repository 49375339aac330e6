#include "engine/assets/Bundle.h"

#include <algorithm>

#include "engine/assets/BundleFile.h"
#include "engine/assets/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/platform/Folders.h"

namespace engine {
namespace {

AssetMaker Decode(const BundleFile& file, size_t place) {
  const BundleFile::Entry& entry = file.Entries()[place];
  try {
    return file.Decode(entry);
  } catch (const std::exception& error) {
    Log::Error("Can't load " + entry.name + " from " + file.Name() + ": " + error.what());
    return [](const AssetLinks&) { return AssetObjects(); };
  }
}

std::string PathOf(const std::string& pathOrAddress) {
  return Folders::Current().PackageFile(pathOrAddress).value_or(pathOrAddress);
}

}  // namespace

Ref<Bundle> Bundle::Open(const std::string& path) {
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
  for (const Owned<Bundle>& bundle : Content::Current().bundles_)
    if (bundle->Name() == name) return bundle.get();
  return {};
}

Bundle::Bundle(std::shared_ptr<const BundleFile> file)
    : file_(std::move(file)), loaded_(file_->Entries().size()), isLoading_(loaded_.size()) {
  for (size_t place = 0; place < loaded_.size(); ++place)
    if (const BundleFile::Entry& entry = file_->Entries()[place]; entry.kind != BundleFile::sceneKind)
      places_[entry.name].push_back(place);
}

const std::string& Bundle::Name() const {
  return file_->Name();
}

void Bundle::Close(bool destroyAssets) {
  if (destroyAssets)
    for (LoadedAsset& asset : loaded_) asset.Destroy();
  Content::Current().Remove(*this);
}

std::vector<std::string> Bundle::AssetNames() const {
  std::vector<std::string> names;
  for (const auto& [name, places] : places_) names.insert(names.end(), places.size(), name);
  return names;
}

std::vector<size_t> Bundle::PlacesOf(std::string_view name) const {
  const std::vector<size_t>* places = places_.Find(name);
  return places ? *places : std::vector<size_t>();
}

LoadedAsset& Bundle::LoadAt(size_t place, AssetMaker decoded) {
  LoadedAsset& asset = loaded_[place];
  if (asset.IsThere()) return asset;
  const BundleFile::Entry& entry = file_->Entries()[place];
  if (isLoading_[place]) {
    Log::Warning(entry.name + " in " + Name() + " refers to itself through others");
    return asset;
  }
  isLoading_[place] = true;
  const AssetMaker make = decoded ? std::move(decoded) : Decode(*file_, place);
  try {
    asset.Fill(make(ContentLinks(this)));
    auto* first = asset.IsThere() ? dynamic_cast<Asset*>(asset.Objects().front().Get()) : nullptr;
    if (first && first->Name().empty()) first->SetName(entry.name);
  } catch (const std::exception& error) {
    Log::Error("Can't load " + entry.name + " from " + Name() + ": " + error.what());
  }
  isLoading_[place] = false;
  return asset;
}

Ref<Object> Bundle::Load(std::string_view name, const ClassInfo* type) {
  for (const size_t place : PlacesOf(name))
    for (const Held<Object>& each : LoadAt(place).Objects())
      if (Object* found = each && type ? each->StandIn(*type) : each.Get()) return found;
  return {};
}

std::vector<Ref<Object>> Bundle::LoadAll(std::string_view name, const ClassInfo* type) {
  std::vector<Ref<Object>> all;
  for (const size_t place : PlacesOf(name))
    for (const Held<Object>& each : LoadAt(place).Objects())
      if (Object* found = each && type ? each->StandIn(*type) : each.Get()) all.push_back(found);
  return all;
}

std::shared_ptr<AssetRequest> Bundle::LoadLater(std::string_view name, const ClassInfo* type) {
  return std::make_shared<AssetRequest>(*this, name, type);
}

void Describe(Class<Bundle>& type) {
  type.Property<&Bundle::Name>("Name")
      .Method<&Bundle::AssetNames>("AssetNames")
      .Method<&Bundle::Close>("Close");
}

// ---------------------------------------------------------------- requests

BundleRequest::BundleRequest(std::string path)
    : frame_(Clock::Frame()),
      job_(Job::Schedule([this, path = std::move(path)] { file_ = BundleFile::Open(path); })) {}

bool BundleRequest::Done() {
  if (isDone_ || Clock::Frame() == frame_ || !job_.Finished()) return isDone_;
  isDone_ = true;
  bundle_ = Content::Current().Add(std::move(file_));
  return true;
}

AssetRequest::AssetRequest(Bundle& bundle, std::string_view name, const ClassInfo* type)
    : frame_(Clock::Frame()), bundle_(&bundle), name_(name), type_(type) {
  for (const size_t place : bundle.PlacesOf(name))
    if (!bundle.loaded_[place].IsThere()) decoded_.emplace_back(place, nullptr);
  if (decoded_.empty()) return;
  job_ = Job::Schedule([this, file = bundle.file_] {
    for (auto& [place, maker] : decoded_) maker = Decode(*file, place);
  });
}

bool AssetRequest::Done() {
  if (isDone_ || Clock::Frame() == frame_ || !job_.Finished()) return isDone_;
  isDone_ = true;
  if (!bundle_) return true;
  for (auto& [place, maker] : decoded_) bundle_->LoadAt(place, std::move(maker));
  for (const Ref<Object>& each : bundle_->LoadAll(name_, type_)) all_.emplace_back(each);
  return true;
}

}  // namespace engine
