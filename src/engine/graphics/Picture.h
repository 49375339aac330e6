#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Pixels in memory: red, green, blue and opacity, a byte each. Row 0 is the bottom row.
struct Picture {
  int width = 0;
  int height = 0;
  std::vector<uint8_t> pixels;

  static constexpr int largestSide = 8192;

  // From PNG or JPEG bytes; none when they don't decode or a side is longer than allowed.
  static std::optional<Picture> Decode(std::string_view bytes, int longestSide = largestSide);

  // In the same proportions, with no side longer than that. Each pixel is the mean of those that it covers.
  Picture Downscaled(int maxSide) const;

  std::string EncodePng() const;
  // Quality 1 to 100; at 100 neighbouring colours stay apart. The opacity is dropped.
  std::string EncodeJpeg(int quality) const;
};

}  // namespace engine
