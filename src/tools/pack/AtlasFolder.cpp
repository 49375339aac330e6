/*
 * Packs the pictures of a folder into one atlas and describes where each part lies. The
 * constructor decodes the pictures, lets BestWidth try several widths, arranges the parts once
 * more at the width chosen, then draws them and writes the settings. Arrange leaves its result in
 * the parts themselves, so the last call to it decides what Draw and the sprites' areas use.
 */
#include "tools/pack/AtlasFolder.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <stdexcept>
#include <vector>

#include "engine/codecs/Json.h"
#include "engine/graphics/Picture.h"
#include "engine/platform/Files.h"
#include "tools/pack/FileName.h"

namespace {

using engine::Json;
using engine::Picture;

struct Part {
  std::string name;
  Picture picture;
  Json settings;
  // The corner of the picture proper, inside its repeated edge.
  int x = 0, y = 0;
};

// Around each part its outermost pixels are repeated once, so that its edges stay clean when it is stretched.
constexpr int edge = 1;

// Puts the highest parts first, in rows from the bottom up. Gives the height that they need.
int Arrange(std::vector<Part*> parts, int width) {
  // Only this copy of the pointers is sorted; the parts keep their order in the caller's list.
  // Parts of equal height stay in the order given, so the same list gives the same atlas.
  std::ranges::stable_sort(parts, std::greater(), [](const Part* part) { return part->picture.height; });
  int x = 0, y = 0, rowHeight = 0;
  for (Part* part : parts) {
    const int partWidth = part->picture.width + 2 * edge;
    // Starts a new row above the highest part of the last. At width 20, parts of 10x8 and 10x6
    // take 12 pixels across each, so the second goes to (1, 11) and the height is 10 + 8 = 18. A
    // width below that of the widest part would let it stick out, which BestWidth rules out.
    if (x + partWidth > width) {
      x = 0;
      y += std::exchange(rowHeight, 0);
    }
    part->x = x + edge;
    part->y = y + edge;
    x += partWidth;
    rowHeight = std::max(rowHeight, part->picture.height + 2 * edge);
  }
  return y + rowHeight;
}

// The width at which the parts leave the least room unused, among those that give a roughly square picture.
int BestWidth(const std::vector<Part*>& parts) {
  constexpr int step = 4;
  double area = 0;
  int widest = 0;
  for (const Part* part : parts) {
    area += double(part->picture.width + 2 * edge) * (part->picture.height + 2 * edge);
    widest = std::max(widest, part->picture.width + 2 * edge);
  }
  const int narrowest = std::max(widest, int(std::sqrt(area)));
  const auto areaAt = [&](int width) { return int64_t(width) * Arrange(parts, width); };
  int best = narrowest;
  // Two parts of 10x10 need 12x12 each, so the search starts at 16, the root of 288 cut to a whole
  // number. Width 16 gives 16x24 = 384 and width 24 gives 24x12 = 288, which wins. If even the
  // narrowest is beyond the largest side, the loop doesn't run and the constructor throws.
  for (int width = narrowest; width <= std::min(2 * narrowest, Picture::largestSide); width += step)
    if (areaAt(width) < areaAt(best)) best = width;
  return best;
}

void Draw(const Part& part, Picture& onto) {
  const Picture& from = part.picture;
  constexpr int bytes = 4;
  // Starts one pixel before the picture and ends one after it. Clamping makes column -1 repeat
  // column 0, and likewise on the other sides. Arrange has left this room around each part, so no
  // neighbour is painted over.
  for (int y = -edge; y < from.height + edge; ++y)
    for (int x = -edge; x < from.width + edge; ++x) {
      const int fromX = std::clamp(x, 0, from.width - 1), fromY = std::clamp(y, 0, from.height - 1);
      std::memcpy(&onto.pixels[bytes * ((part.y + y) * onto.width + part.x + x)],
                  &from.pixels[bytes * (fromY * from.width + fromX)], bytes);
    }
}

}  // namespace

AtlasFolder::AtlasFolder(const std::string& folder) {
  std::vector<Part> parts;
  for (const std::string& file : engine::Files::List(folder)) {
    const std::string path = folder + "/" + file;
    const FileName name(file);
    if (name.kind != "texture") continue;
    std::optional<Picture> picture = Picture::Decode(engine::Files::Read(path));
    if (!picture) throw std::runtime_error(file + " is no picture, or a damaged one");
    parts.push_back({name.name, std::move(*picture), engine::ReadJson(SettingsOf(path))});
  }
  if (parts.empty()) throw std::runtime_error("it holds no pictures");

  std::vector<Part*> all;
  // Pointers are taken only now that the list is complete, since a growing vector moves its parts.
  for (Part& part : parts) all.push_back(&part);
  Picture atlas;
  atlas.width = BestWidth(all);
  atlas.height = Arrange(all, atlas.width);
  if (std::max(atlas.width, atlas.height) > Picture::largestSide)
    throw std::runtime_error("its pictures don't fit into one of " + std::to_string(Picture::largestSide) +
                             " pixels a side");
  atlas.pixels.resize(size_t(4) * atlas.width * atlas.height);

  Json sprites = Json::array();
  for (const Part& part : parts) {
    Draw(part, atlas);
    Json& sprite = sprites.emplace_back(
        Json{{"name", part.name}, {"area", {part.x, part.y, part.picture.width, part.picture.height}}});
    // Applied after the name and the area, so a part's own settings win where they have the same
    // key.
    sprite.update(part.settings);
  }
  Json all_settings = engine::ReadJson(SettingsOf(folder));
  all_settings["sprites"] = std::move(sprites);
  png = atlas.EncodePng();
  settings = engine::WriteJson(all_settings);
}
