#include "engine/assets/LoadedAsset.h"

#include "engine/scene/SceneObject.h"

namespace engine {

void LoadedAsset::Fill(AssetObjects objects) {
  objects_ = std::move(objects);
  ownHolders_.clear();
  for (const Held<Object>& object : objects_) ownHolders_.push_back(object ? object->Holders() : 0);
}

bool LoadedAsset::DropUnused() {
  if (!IsThere() || isKept_) return false;
  for (size_t i = 0; i < objects_.size(); ++i)
    if (objects_[i] && objects_[i]->Holders() > ownHolders_[i]) return false;
  Destroy();
  return true;
}

void LoadedAsset::Destroy() {
  for (const Held<Object>& object : objects_) DestroyNow(object);
  objects_.clear();
}

}  // namespace engine
