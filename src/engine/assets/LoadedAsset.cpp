/*
 * Frees an asset only when nobody outside uses it: Fill notes how many holders each object has at
 * first, and DropUnused later looks for more.
 */
#include "engine/assets/LoadedAsset.h"

#include "engine/scene/SceneObject.h"

namespace engine {

void LoadedAsset::Fill(AssetObjects objects) {
  objects_ = std::move(objects);
  ownHolders_.clear();
  // Counted after the move, so that the handles in objects_ are included; an object noted with 2
  // holders counts as used from 3 on.
  for (const Held<Object>& object : objects_) ownHolders_.push_back(object ? object->Holders() : 0);
}

Object* LoadedAsset::Find(const ClassInfo* type) const {
  AssetObjects found;
  Collect(type, found);
  return found.empty() ? nullptr : found.front().Get();
}

void LoadedAsset::Collect(const ClassInfo* type, AssetObjects& into) const {
  for (const Held<Object>& each : objects_)
    if (Object* found = each && type ? each->StandIn(*type) : each.Get()) into.emplace_back(found);
}

bool LoadedAsset::DropUnused() {
  if (!IsThere() || isKept_) return false;
  // One object in use keeps the whole asset.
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
