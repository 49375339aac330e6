#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/Value.h"

// How the assets of a kind ("texture", "sound", ...) become objects. The module that knows a kind registers
// its reader:
//
//   AssetMaker ReadTexture(const StoredAsset& stored) {      // on any thread: decodes, touches no Object
//     auto picture = std::make_shared<Picture>(...);
//     return [picture](const AssetLinks&) -> AssetObjects {  // later, on the main thread
//       return {MakeAsset<Texture>(*picture)};
//     };
//   }
//   RegisterAssetKind("texture", ReadTexture);
namespace engine {

class AssetLinks;

// An asset as its bundle stores it.
struct StoredAsset {
  std::string name;
  std::string bytes;    // its file
  Value::Map settings;  // the further members of its entry in the manifest
};

// The asset itself, which takes its stored name unless it has one, then its sub-assets in stored order: a
// texture, then its sprites.
using AssetObjects = std::vector<Held<Object>>;
using AssetMaker = std::function<AssetObjects(const AssetLinks& links)>;
// Throws when the content is damaged: then the log tells, and the asset counts as missing.
using AssetReader = std::function<AssetMaker(const StoredAsset& stored)>;

// Before the first bundle is opened.
void RegisterAssetKind(const std::string& kind, AssetReader reader);
// Null for an unknown kind.
const AssetReader* FindAssetReader(std::string_view kind);

// Finds the assets that others refer to.
class AssetLinks {
 public:
  virtual ~AssetLinks() = default;

  // The value with the objects themselves where it refers to some, at any depth.
  Value Resolve(const Value& value) const;
  // What {"$asset": ...} and the like stand for; none, with a warning, when it is missing.
  virtual Value Find(const Value::Map& reference) const = 0;
};

}  // namespace engine
