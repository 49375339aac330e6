#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/AssetReader.h"

namespace engine {

class SceneObject;
class Transform;

// The text of an object template or a scene: objects with components, authored fields and children.
class ObjectTrees {
 public:
  static constexpr int usualObjects = 20'000;

  // On any thread. Throws std::exception, which says what is wrong. A template has one root, which takes the
  // template's name. Only a text of our own may have more objects than usual.
  explicit ObjectTrees(std::string_view json, std::string_view templateName = {},
                       int mostObjects = usualObjects);

  // Makes the objects in the scene that receives new ones (Scenes::TargetScope); it must not be open yet.
  // Unknown classes and fields are left out, with a warning.
  std::vector<SceneObject*> Build(const AssetLinks& links) const;

 private:
  struct Part {
    std::string type;
    Value fields;
  };
  struct Node {
    std::string name, tag;
    std::optional<int> layer;
    bool isActive = true;
    bool isRect = false;
    Value place;  // fields of the transform
    Value model;  // a reference to a TreeAsset
    std::vector<Part> parts;
    std::vector<Node> children;
  };
  struct Reader;
  struct Builder;

  std::vector<Node> roots_;
};

}  // namespace engine
