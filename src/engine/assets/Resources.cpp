/*
 * Finds built-in assets by path in the bundle that Content opens for them, and gives nothing
 * without one.
 */
#include "engine/assets/Resources.h"

#include "engine/assets/BundleFile.h"
#include "engine/codecs/Text.h"

namespace engine {

Ref<Object> Resources::Load(std::string_view path, const ClassInfo* type) {
  Bundle* bundle = Content::Current().BuiltIn();
  return bundle ? bundle->Load(ReplaceAll(path, "\\", "/"), type) : Ref<Object>();
}

std::vector<Ref<Object>> Resources::LoadAll(std::string_view path, const ClassInfo* type) {
  Bundle* bundle = Content::Current().BuiltIn();
  if (!bundle) return {};
  std::string top = ReplaceAll(path, "\\", "/");
  // So "Atlas/" also finds an entry named "Atlas" itself.
  if (top.ends_with('/')) top.pop_back();
  AssetObjects found;
  const auto& entries = bundle->file_->Entries();
  // The added slash keeps neighbours out: "Atlas" takes "Atlas/Numbers" but not "AtlasOld". An
  // empty path takes every entry.
  for (size_t place = 0; place < entries.size(); ++place)
    if (top.empty() || entries[place].name == top || entries[place].name.starts_with(top + "/"))
      bundle->LoadAt(place).Collect(type, found);
  return {found.begin(), found.end()};
}

}  // namespace engine
