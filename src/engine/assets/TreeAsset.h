#pragma once

#include "engine/core/Asset.h"

namespace engine {

class SceneObject;

// An asset that stands for a tree of objects, as a model does. A template or scene names it as "model".
class TreeAsset : public Asset {
 public:
  // Makes the tree below the object, whose own components are there already but have no values yet.
  virtual void BuildBelow(SceneObject& object) = 0;
};

}  // namespace engine
