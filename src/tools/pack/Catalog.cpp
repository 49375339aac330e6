/*
 * Searches one flat list of assets, either for the names that fit a pattern or for the reference
 * that a layout's text stands for. Both see just what was added so far, so every bundle has to be
 * listed before the first reference is made. A reference picks its asset by rank first and by
 * bundle second, then writes only the keys that the home bundle needs.
 */
#include "tools/pack/Catalog.h"

#include <fnmatch.h>

#include <algorithm>
#include <map>
#include <stdexcept>

using engine::Json;

std::vector<std::string> Catalog::Names(const std::string& bundle, const std::string& kind,
                                        const std::string& pattern) const {
  std::vector<std::string> names;
  for (const Asset& asset : assets_)
    if (asset.bundle == bundle && asset.kind == kind && fnmatch(pattern.c_str(), asset.name.c_str(), 0) == 0)
      names.push_back(asset.name);
  std::ranges::sort(names);
  return names;
}

Json Catalog::Reference(const std::string& text, const std::string& home) const {
  const size_t colon = text.find(':');
  const std::string name = text.substr(0, colon);
  std::map<int, std::vector<const Asset*>> byRank;
  // Rank 0 is the home bundle, 1 a sprite in another bundle's atlas, 2 any other asset; only the
  // lowest rank found counts.
  for (const Asset& asset : assets_)
    if (name == asset.name || (name.starts_with(asset.bundle) && name == asset.bundle + "/" + asset.name))
      byRank[asset.bundle == home ? 0 : asset.atlas.empty() ? 2 : 1].push_back(&asset);
  if (byRank.empty()) throw std::runtime_error("there is no asset " + name);
  // The bundle that sorts first wins, so the choice among copies doesn't depend on the order of
  // adding.
  const Asset& asset = *std::ranges::min(byRank.begin()->second, {}, &Asset::bundle);
  // Code takes one icon from several atlases, so these may hold copies.
  for (const Asset* other : byRank.begin()->second)
    if (other->bundle != asset.bundle && asset.atlas.empty())
      throw std::runtime_error(name + " is in " + asset.bundle + " and in " + other->bundle + ": say which");

  const bool isBuiltIn = asset.bundle == "resources.bd";
  // From "shop.bd", the sprite "gold" in the atlas "icons" of "ui.bd" gives {"$asset": "icons",
  // "part": "gold", "bundle": "ui.bd"}.
  Json reference = {{isBuiltIn ? "$resource" : "$asset", asset.atlas.empty() ? asset.name : asset.atlas}};
  if (!asset.atlas.empty()) reference["part"] = asset.name;
  if (colon != text.npos) reference["part"] = text.substr(colon + 1);
  if (!isBuiltIn && asset.bundle != home) reference["bundle"] = asset.bundle;
  return reference;
}
