/*
 * Paints one pixel per tile and hands the finished JPEG to MapFiles, which keeps it in memory
 * until Commit. Tiles outside the picture are counted by Set and reported by Save.
 */
#include "tools/mapeditor/TilePicture.h"

#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "tools/mapeditor/MapFiles.h"

namespace MapEditorNS {

TilePicture::Pixel TilePicture::Pixel::Of(const engine::Color& color) {
  // Adding a half rounds to the nearest value, as the cast cuts off the fraction. Channels must
  // lie between 0 and 1, or the result won't fit a byte.
  const auto byte = [](float channel) { return static_cast<uint8_t>(channel * 255 + 0.5f); };
  return {byte(color.r), byte(color.g), byte(color.b)};
}

TilePicture::Pixel TilePicture::Pixel::OfLevel(uint32_t level, int highest) {
  constexpr engine::Color yellow{1, 235 / 255.0f, 4 / 255.0f}, red{1, 0, 0};
  // A level above the highest is drawn in the same red as the highest.
  return Of(engine::Lerp(yellow, red, engine::Clamp01(float(level) / highest)));
}

TilePicture::TilePicture(int width, int height)
    : picture_{width, height, std::vector<uint8_t>(size_t(width) * height * 4, 205)} {}

void TilePicture::Set(int64_t x, int64_t y, Pixel pixel) {
  if (x < 0 || y < 0 || x >= picture_.width || y >= picture_.height) {
    ++tilesOutside_;
    return;
  }
  // The fourth channel keeps the value that the constructor gave it.
  uint8_t* channels = &picture_.pixels[(y * picture_.width + x) * 4];
  channels[0] = pixel.red;
  channels[1] = pixel.green;
  channels[2] = pixel.blue;
}

void TilePicture::Save(const std::string& path) const {
  if (tilesOutside_) engine::Log::Warning(engine::Concat(tilesOutside_, " tiles lie outside of ", path));
  MapFiles::Instance()->Write(path, picture_.EncodeJpeg(100));
}

}  // namespace MapEditorNS
