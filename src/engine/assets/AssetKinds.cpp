/*
 * Turns stored bytes into assets in two steps. Each reader parses what it can at once and returns
 * a maker, which owns its data because the StoredAsset may be gone by the time it runs. The maker
 * creates the objects and has the links resolved, which may load further assets.
 */
#include "engine/assets/AssetKinds.h"

#include "engine/assets/Content.h"
#include "engine/assets/JsonValue.h"
#include "engine/assets/ObjectTrees.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/ClassInfo.h"

namespace engine {
namespace {

AssetMaker ReadText(const StoredAsset& stored) {
  return [bytes = stored.bytes](const AssetLinks&) -> AssetObjects {
    return {Held<Object>(MakeAsset<TextAsset>(bytes))};
  };
}

AssetMaker ReadTemplate(const StoredAsset& stored) {
  const std::string_view path = stored.name;  // built-in resources are named by their paths
  // "ui/Title" gives "Title". Without a slash, npos + 1 wraps to 0 and the whole name is kept.
  const std::string_view name = path.substr(path.rfind('/') + 1);
  return [trees = ObjectTrees(stored.bytes, name)](const AssetLinks& links) -> AssetObjects {
    const Scenes::TargetScope target(Content::Current().Templates());
    return {trees.Build(links).front()};
  };
}

// An asset of a described class, such as settings: {"$class": ..., and its fields}.
AssetMaker ReadData(const StoredAsset& stored) {
  const Json json = ReadJson(stored.bytes);
  Value::Map fields;
  // Left in as the first key, "$class" would make Resolve take the whole map for a reference.
  for (const auto& [name, value] : json.items())
    if (name != "$class") fields.Set(name, ValueOf(value));
  return [className = json.at("$class").get<std::string>(),
          fields = Value(std::move(fields))](const AssetLinks& links) -> AssetObjects {
    const ClassInfo* type = ClassInfo::Find(className);
    Owned<Object> made(type ? type->Create() : nullptr);
    // A null pointer fails the cast as well, so this covers both an unknown class and one that
    // isn't an Asset.
    if (!dynamic_cast<Asset*>(made.get())) throw std::runtime_error(className + " is no class of assets");
    detail::WriteFields(made.get(), type, links.Resolve(fields).Entries());
    return {made.release()};
  };
}

}  // namespace

void RegisterBasicAssetKinds() {
  RegisterAssetKind("text", ReadText);
  RegisterAssetKind("template", ReadTemplate);
  RegisterAssetKind("data", ReadData);
}

}  // namespace engine
