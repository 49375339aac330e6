#pragma once

#include <string>
#include <vector>

#include "engine/codecs/Json.h"

// The assets of all bundles that are being packed, so that a layout can name one without its bundle.
class Catalog {
 public:
  struct Asset {
    std::string bundle, name, kind;
    std::string atlas;  // of a sprite in one
  };
  void Add(Asset asset) { assets_.push_back(std::move(asset)); }

  // Of the bundle's assets of that kind, those that fit the pattern ("icon_*"), sorted.
  std::vector<std::string> Names(const std::string& bundle, const std::string& kind,
                                 const std::string& pattern) const;
  // How the bundle `home` refers to "[bundle.bd/]name[:part]". Its own assets come first, then sprites in
  // atlases, then all others. Throws std::runtime_error unless exactly one is meant.
  engine::Json Reference(const std::string& text, const std::string& home) const;

 private:
  std::vector<Asset> assets_;
};
