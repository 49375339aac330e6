#pragma once

#include <cstdint>
#include <vector>

#include "engine/graphics/Texture.h"

namespace engine {

// Opacities of one glyph, the bottom row first.
struct GlyphPicture {
  int left = 0, bottom = 0;
  int width = 0, height = 0;
  std::vector<uint8_t> pixels;

  // Lays another one over it.
  void Add(const GlyphPicture& other);
};

// One texture with the pictures of many glyphs, in rows. It grows, and begins anew once it is as large as it
// may be.
class GlyphAtlas {
 public:
  static constexpr int largestSide = 4096;

  // The place in pixels. The atlas may have changed meanwhile: see Version and Resets.
  Rect Add(const GlyphPicture& picture);

  Texture* GetTexture() const { return texture_; }
  Vector2 Size() const { return {float(side_), float(side_)}; }
  // Rises whenever the texture grew or was cleared.
  int Version() const { return version_; }
  // Rises whenever the atlas was cleared.
  int Resets() const { return resets_; }

 private:
  bool FindPlace(int width, int height, int& x, int& y);
  void Grow();

  static constexpr int firstSide = 1024;

  int side_ = 0;
  Held<Texture> texture_;
  int rowX_ = 0, rowY_ = 0, rowHeight_ = 0;
  int version_ = 0, resets_ = 0;
};

}  // namespace engine
