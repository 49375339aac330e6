#include "engine/assets/DecodedAssets.h"

#include "engine/codecs/Json.h"

namespace engine {
namespace {

// The names in {"$asset": name} at any depth, unless another bundle is meant.
void FindNames(const Json& json, std::vector<std::string>& names, int depth = 0) {
  constexpr int deepest = 500;
  if (depth > deepest) return;
  if (json.is_object() && !json.contains("bundle"))
    if (const auto asset = json.find("$asset"); asset != json.end() && asset->is_string())
      names.push_back(asset->get<std::string>());
  if (json.is_structured())
    for (const Json& item : json) FindNames(item, names, depth + 1);
}

}  // namespace

void DecodedAssets::Add(size_t index, int depth) {
  if (isKnown_[index]) return;
  isKnown_[index] = true;
  const BundleFile::Entry& entry = file_->Entries()[index];
  std::string bytes;
  AssetMaker make = file_->Decode(entry, &bytes);
  if (Trim(bytes).starts_with('{')) AddNamedIn(bytes, depth + 1);
  decoded_.push_back({index, std::move(make)});
}

void DecodedAssets::AddNamedIn(std::string_view text, int depth) {
  constexpr int deepest = 20;  // beyond that, the main thread finds the rest
  if (depth > deepest) return;
  std::vector<std::string> names;
  try {
    FindNames(ReadJson(text), names);
  } catch (const std::exception&) {
    return;  // a damaged text names nothing
  }
  for (const std::string& name : names)
    for (const size_t index : file_->IndicesOf(name)) Add(index, depth);
}

}  // namespace engine
