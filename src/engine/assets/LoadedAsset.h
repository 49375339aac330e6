#pragma once

#include <vector>

#include "engine/assets/AssetReader.h"

namespace engine {

// An asset with its sub-assets, as far as they were loaded. They are freed together.
class LoadedAsset {
 public:
  bool IsThere() const { return !objects_.empty() && objects_.front(); }
  const AssetObjects& Objects() const { return objects_; }
  void Fill(AssetObjects objects);
  // What is of the class, or of any for null.
  Object* Find(const ClassInfo* type) const;
  void Collect(const ClassInfo* type, AssetObjects& into) const;

  // Never frees it as unused: for assets that others refer to without a Held.
  void Keep() { isKept_ = true; }
  // Frees it unless it is kept or held; true if it was freed.
  bool DropUnused();
  void Destroy();

 private:
  AssetObjects objects_;
  std::vector<int> ownHolders_;  // of each object: this, and its sub-assets
  bool isKept_ = false;
};

}  // namespace engine
