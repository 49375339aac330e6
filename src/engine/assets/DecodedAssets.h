#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/assets/BundleFile.h"

namespace engine {

// Assets of a bundle that were decoded away from the main thread, with those that they refer to in it.
class DecodedAssets {
 public:
  struct Decoded {
    size_t index;  // among the bundle's entries
    AssetMaker make;
  };

  // Skips the assets that are loaded already, which are given by index.
  DecodedAssets(std::shared_ptr<const BundleFile> file, std::vector<bool> loaded)
      : file_(std::move(file)), isKnown_(std::move(loaded)) {}

  // On any thread, one at a time.
  void Add(size_t index) { Add(index, 0); }
  void AddNamedIn(std::string_view json) { AddNamedIn(json, 0); }

  // Each comes after those that it refers to.
  std::vector<Decoded> Take() { return std::move(decoded_); }

 private:
  void Add(size_t index, int depth);
  void AddNamedIn(std::string_view json, int depth);

  std::shared_ptr<const BundleFile> file_;
  std::vector<bool> isKnown_;
  std::vector<Decoded> decoded_;
};

}  // namespace engine
