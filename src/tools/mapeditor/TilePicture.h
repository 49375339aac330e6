#pragma once

#include <string>

#include "engine/core/Math.h"
#include "engine/graphics/Picture.h"

namespace MapEditorNS {

// A picture of the world with a pixel for each tile. Tile (0, 0) is at the lower left, as on the map.
class TilePicture {
 public:
  struct Pixel {
    uint8_t red, green, blue;

    static Pixel Of(const engine::Color& color);
    // From yellow at level 0 to red at the highest.
    static Pixel OfLevel(uint32_t level, int highest);
  };

  // Light grey.
  TilePicture(int width, int height);

  void Set(int64_t x, int64_t y, Pixel pixel);
  // As a JPEG. Reports the tiles that were outside the picture.
  void Save(const std::string& path) const;

 private:
  engine::Picture picture_;
  size_t tilesOutside_ = 0;
};

}  // namespace MapEditorNS
