#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/graphics/Picture.h"

namespace engine {
namespace {

using testing::ElementsAre;

// A different colour for each pixel, and half of them transparent.
Picture Colorful(int width, int height) {
  Picture picture{width, height, {}};
  for (int i = 0; i < width * height; ++i)
    for (const int channel : {i * 37, i * 91, i * 151, i % 2 ? 255 : 128}) picture.pixels.push_back(channel);
  return picture;
}

int LargestDifference(const Picture& a, const Picture& b) {
  int largest = 0;
  for (size_t i = 0; i < a.pixels.size(); ++i)
    if (i % 4 != 3) largest = std::max(largest, std::abs(a.pixels[i] - b.pixels[i]));
  return largest;
}

TEST(Picture, PngKeepsEveryPixel) {
  const Picture picture = Colorful(5, 3);
  const std::optional<Picture> read = Picture::Decode(picture.EncodePng());
  ASSERT_TRUE(read);
  EXPECT_EQ(read->width, 5);
  EXPECT_EQ(read->height, 3);
  EXPECT_EQ(read->pixels, picture.pixels);
}

TEST(Picture, RowZeroIsTheBottomRow) {
  // Two pixels, red above blue, as another program wrote them.
  static constexpr unsigned char png[] = {
      0x89, 0x50, 0x4E, 0x47, 0x0D, 0x0A, 0x1A, 0x0A, 0x00, 0x00, 0x00, 0x0D, 0x49, 0x48,
      0x44, 0x52, 0x00, 0x00, 0x00, 0x01, 0x00, 0x00, 0x00, 0x02, 0x08, 0x02, 0x00, 0x00,
      0x00, 0x16, 0xE3, 0x21, 0x70, 0x00, 0x00, 0x00, 0x0D, 0x49, 0x44, 0x41, 0x54, 0x78,
      0x9C, 0x63, 0xF8, 0xCF, 0x00, 0x02, 0xFF, 0x01, 0x08, 0x00, 0x01, 0xFF, 0xD9, 0x90,
      0xBB, 0x35, 0x00, 0x00, 0x00, 0x00, 0x49, 0x45, 0x4E, 0x44, 0xAE, 0x42, 0x60, 0x82};
  const std::optional<Picture> picture = Picture::Decode({reinterpret_cast<const char*>(png), sizeof png});
  ASSERT_TRUE(picture);
  EXPECT_THAT(picture->pixels, ElementsAre(0, 0, 255, 255, 255, 0, 0, 255));
}

TEST(Picture, JpegAtFullQualityKeepsNeighbouringColoursApart) {
  const Picture picture = Colorful(16, 16);
  const std::optional<Picture> full = Picture::Decode(picture.EncodeJpeg(100));
  ASSERT_TRUE(full);
  EXPECT_LE(LargestDifference(picture, *full), 4);
  EXPECT_EQ(full->pixels[3], 255);
  const std::optional<Picture> usual = Picture::Decode(picture.EncodeJpeg(75));
  ASSERT_TRUE(usual);
  EXPECT_GT(LargestDifference(picture, *usual), 20);
  EXPECT_LT(picture.EncodeJpeg(75).size(), picture.EncodeJpeg(100).size());
}

TEST(Picture, WhatDoesNotDecodeIsNone) {
  const Picture picture = Colorful(300, 200);
  for (const std::string& bytes : {picture.EncodePng(), picture.EncodeJpeg(90)}) {
    EXPECT_TRUE(Picture::Decode(bytes, 300));
    EXPECT_FALSE(Picture::Decode(bytes, 299)) << "larger than allowed";
    EXPECT_FALSE(Picture::Decode(bytes.substr(0, bytes.size() / 2)));
    EXPECT_FALSE(Picture::Decode(bytes.substr(0, 8)));
  }
  EXPECT_FALSE(Picture::Decode(""));
  EXPECT_FALSE(Picture::Decode("<html>404</html>"));
  EXPECT_THROW(Picture().EncodePng(), std::runtime_error);
  EXPECT_THROW(Picture().EncodeJpeg(75), std::runtime_error);
}

TEST(Picture, PngMayHaveOnlySomeTexts) {
  constexpr std::string_view text("\0\0\0\1zTXtkcrc.", 13);
  const auto withTexts = [&](int count) {
    std::string bytes = Colorful(5, 3).EncodePng();
    constexpr size_t endOfHeader = 33;
    while (count-- > 0) bytes.insert(endOfHeader, text);
    return bytes;
  };
  EXPECT_TRUE(Picture::Decode(withTexts(10)));
  EXPECT_FALSE(Picture::Decode(withTexts(100))) << "each may unpack to megabytes";
}

TEST(Picture, JpegMayHaveOnlySomeScans) {
  // As if it were progressive, with its rough colours only; then those again and again.
  std::string bytes = Colorful(64, 64).EncodeJpeg(90);
  bytes.replace(bytes.find("\xFF\xC0"), 2, "\xFF\xC2");
  const size_t scan = bytes.find("\xFF\xDA"), end = bytes.size() - 2;
  bytes.replace(scan + 12, 1, 1, '\0');
  const auto repeated = [&](int times) {
    std::string scans;
    while (times-- > 0) scans += bytes.substr(scan, end - scan);
    return bytes.substr(0, scan) + scans + bytes.substr(end);
  };
  EXPECT_TRUE(Picture::Decode(repeated(10)));
  EXPECT_FALSE(Picture::Decode(repeated(100))) << "each costs as much as the whole picture";
}

TEST(Picture, IsScaledDownByAveraging) {
  const Picture wide{4, 1, {0, 0, 0, 255, 100, 20, 0, 255, 7, 7, 7, 0, 9, 9, 9, 200}};
  EXPECT_EQ(wide.Downscaled(2).pixels, (std::vector<uint8_t>{50, 10, 0, 255, 8, 8, 8, 100}));
  EXPECT_EQ(wide.Downscaled(4).pixels, wide.pixels);
}

}  // namespace
}  // namespace engine
