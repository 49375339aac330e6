#include "engine/ui/text/GlyphAtlas.h"

#include <algorithm>

namespace engine {

void GlyphPicture::Add(const GlyphPicture& other) {
  if (other.pixels.empty()) return;
  if (pixels.empty()) {
    *this = other;
    return;
  }
  GlyphPicture both;
  both.left = std::min(left, other.left);
  both.bottom = std::min(bottom, other.bottom);
  both.width = std::max(left + width, other.left + other.width) - both.left;
  both.height = std::max(bottom + height, other.bottom + other.height) - both.bottom;
  both.pixels.resize(size_t(both.width) * both.height);
  for (const GlyphPicture* part : {static_cast<const GlyphPicture*>(this), &other})
    for (int y = 0; y < part->height; ++y)
      for (int x = 0; x < part->width; ++x) {
        uint8_t& pixel =
            both.pixels[size_t(y + part->bottom - both.bottom) * both.width + x + part->left - both.left];
        pixel = std::max(pixel, part->pixels[size_t(y) * part->width + x]);
      }
  *this = std::move(both);
}

// White pixels of these opacities.
static Picture White(const std::vector<uint8_t>& opacities, int width, int height) {
  Picture picture{width, height, std::vector<uint8_t>(opacities.size() * 4, 255)};
  for (size_t i = 0; i < opacities.size(); ++i) picture.pixels[i * 4 + 3] = opacities[i];
  return picture;
}

bool GlyphAtlas::FindPlace(int width, int height, int& x, int& y) {
  if (rowX_ + width + 1 > side_) {
    rowY_ += rowHeight_;
    rowX_ = rowHeight_ = 0;
  }
  if (width + 1 > side_ || rowY_ + height + 1 > side_) return false;
  x = rowX_;
  y = rowY_;
  rowX_ += width + 1;  // a clear pixel between neighbours
  rowHeight_ = std::max(rowHeight_, height + 1);
  return true;
}

void GlyphAtlas::Grow() {
  ++version_;
  const int former = side_;
  if (side_ < largestSide) {
    side_ = std::max(firstSide, side_ * 2);
  } else {
    ++beginnings_;
    pixels_.clear();
    rowX_ = rowY_ = rowHeight_ = 0;
  }
  std::vector<uint8_t> pixels(size_t(side_) * side_);
  if (!pixels_.empty())
    for (int y = 0; y < former; ++y)
      std::copy_n(pixels_.begin() + ptrdiff_t(y) * former, former, pixels.begin() + ptrdiff_t(y) * side_);
  pixels_ = std::move(pixels);
  texture_ = MakeAsset<Texture>(White(pixels_, side_, side_));
}

Rect GlyphAtlas::Add(const GlyphPicture& picture) {
  if (picture.width >= largestSide || picture.height >= largestSide) return {};
  int x = 0, y = 0;
  while (!FindPlace(picture.width, picture.height, x, y)) Grow();
  for (int row = 0; row < picture.height; ++row)
    std::copy_n(picture.pixels.begin() + ptrdiff_t(row) * picture.width, picture.width,
                pixels_.begin() + ptrdiff_t(y + row) * side_ + x);
  texture_->SetPixels(White(picture.pixels, picture.width, picture.height), x, y);
  return {float(x), float(y), float(picture.width), float(picture.height)};
}

}  // namespace engine
