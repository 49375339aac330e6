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

// White everywhere, so that no dark edges appear where pixels blend.
static Picture White(int width, int height, const std::vector<uint8_t>& opacities) {
  Picture picture{width, height, std::vector<uint8_t>(size_t(width) * height * 4, 255)};
  for (size_t i = 0; i < picture.pixels.size() / 4; ++i)
    picture.pixels[i * 4 + 3] = opacities.empty() ? 0 : opacities[i];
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
  const Held<Texture> former = side_ < largestSide ? texture_ : nullptr;
  if (side_ == largestSide) {
    ++resets_;
    rowX_ = rowY_ = rowHeight_ = 0;
  }
  side_ = std::clamp(side_ * 2, firstSide, largestSide);
  texture_ = MakeAsset<Texture>(White(side_, side_, {}));
  if (former) texture_->SetPixels(former->Pixels());
}

Rect GlyphAtlas::Add(const GlyphPicture& picture) {
  if (picture.width >= largestSide || picture.height >= largestSide) return {};
  int x = 0, y = 0;
  while (!FindPlace(picture.width, picture.height, x, y)) Grow();
  texture_->SetPixels(White(picture.width, picture.height, picture.pixels), x, y);
  return {float(x), float(y), float(picture.width), float(picture.height)};
}

}  // namespace engine
