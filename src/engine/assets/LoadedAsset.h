#pragma once

#include <vector>

#include "engine/assets/AssetReader.h"

namespace engine {

// An asset with its sub-assets, as far as they were loaded. They live and go together.
class LoadedAsset {
 public:
  bool IsThere() const { return !objects_.empty() && objects_.front(); }
  const AssetObjects& Objects() const { return objects_; }
  void Fill(AssetObjects objects);
  // What is of the class, or of any for null.
  Object* Find(const ClassInfo* type) const;
  void Collect(const ClassInfo* type, AssetObjects& into) const;

  // Others refer to it without holding it: it stays.
  void Keep() { isKept_ = true; }
  // Whether it went: it does unless it is kept, or somebody holds it.
  bool DropUnused();
  void Destroy();

 private:
  AssetObjects objects_;
  std::vector<int> ownHolders_;  // of each object: this, and its sub-assets
  bool isKept_ = false;
};

}  // namespace engine
