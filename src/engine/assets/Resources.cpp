#include "engine/assets/Resources.h"

#include "engine/codecs/Text.h"

namespace engine {

Ref<Object> Resources::Load(std::string_view path, const ClassInfo* type) {
  Bundle* bundle = Content::Current().BuiltIn();
  return bundle ? bundle->Load(ReplaceAll(path, "\\", "/"), type) : Ref<Object>();
}

std::vector<Ref<Object>> Resources::LoadAll(std::string_view path, const ClassInfo* type) {
  std::vector<Ref<Object>> all;
  Bundle* bundle = Content::Current().BuiltIn();
  if (!bundle) return all;
  std::string top = ReplaceAll(path, "\\", "/");
  if (top.ends_with('/')) top.pop_back();
  for (const auto& [name, places] : bundle->places_)
    if (top.empty() || name == top || name.starts_with(top + "/"))
      for (const Ref<Object>& each : bundle->LoadAll(name, type)) all.push_back(each);
  return all;
}

}  // namespace engine
