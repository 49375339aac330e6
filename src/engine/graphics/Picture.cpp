/*
 * Turns PNG and JPEG bytes into pixels and back, with the decoder chosen by the first bytes. Files
 * store the top row first and a Picture the bottom row, so each codec call turns the rows over.
 * The size in a file's header is checked before room for the pixels is made. For JPEG, an outer
 * function owns the codec and the results, and an inner one holds the calls that an error may
 * leave by a jump; the outer one destroys the codec either way.
 */
#include "engine/graphics/Picture.h"

#include <png.h>
#include <setjmp.h>
#include <stdio.h>
#include <stdlib.h>

#include <stdexcept>

// These two need the headers above.
#include <jerror.h>
#include <jpeglib.h>

#include <algorithm>

#include "engine/codecs/Text.h"

namespace engine {
namespace {

constexpr int channels = 4;

// Packed texts beside the pixels. The library unpacks each of them, to megabytes, though nobody reads them.
int CountTexts(std::string_view png) {
  int count = 0;
  // The first 8 bytes are the signature. A chunk with 10 bytes of content moves on by 22, its
  // length, type and checksum being 4 bytes each.
  for (size_t at = 8; at + 8 <= png.size();) {  // a chunk is its length, its type, its content and a checksum
    size_t length = 0;
    // The highest byte comes first. Without the cast, a byte above 127 could be negative and spoil
    // the higher bits.
    for (int i = 0; i < 4; ++i) length = length << 8 | uint8_t(png[at + i]);
    const std::string_view type = png.substr(at + 4, 4);
    count += type == "zTXt" || type == "iTXt";
    at += length + 12;
  }
  return count;
}

std::optional<Picture> DecodePng(std::string_view bytes, int longestSide) {
  constexpr int mostTexts = 20;
  if (CountTexts(bytes) > mostTexts) return std::nullopt;
  png_image image = {};
  image.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) return std::nullopt;
  if (image.width > unsigned(longestSide) || image.height > unsigned(longestSide)) {
    // Leaving between the two read calls skips the cleanup that the second one does itself.
    png_image_free(&image);
    return std::nullopt;
  }
  image.format = PNG_FORMAT_RGBA;
  Picture picture{int(image.width), int(image.height), {}};
  picture.pixels.resize(size_t(image.width) * image.height * channels);
  // A negative stride means that the buffer begins with the bottom row: a width of 100 gives -400.
  const int bottomUp = -picture.width * channels;
  if (!png_image_finish_read(&image, nullptr, picture.pixels.data(), bottomUp, nullptr)) return std::nullopt;
  return picture;
}

// The library reports an error by a jump. So what follows holds nothing that must be cleaned up on the way,
// and results lie with the caller.
struct JpegErrors : jpeg_error_mgr {
  jmp_buf jump;

  JpegErrors() {
    // This fills in all handlers, so the two own ones must be set after it.
    jpeg_std_error(this);
    // The codec's err has to point to a JpegErrors, or the cast finds no jump. The standard
    // handler would end the program.
    error_exit = [](j_common_ptr codec) { longjmp(static_cast<JpegErrors*>(codec->err)->jump, 1); };
    // For the library a cut file is only a warning, and it fills in the missing part. Here that
    // becomes an error, while other warnings pass silently.
    emit_message = [](j_common_ptr codec, int) {
      const int code = codec->err->msg_code;
      if (code == JWRN_JPEG_EOF || code == JWRN_HIT_MARKER) codec->err->error_exit(codec);  // cut short
    };
  }
};

// Each scan of a progressive picture passes over all of it, and takes only a few bytes.
void LimitScans(j_common_ptr codec) {
  constexpr int mostScans = 50;  // encoders make about ten
  if (reinterpret_cast<j_decompress_ptr>(codec)->input_scan_number > mostScans) codec->err->error_exit(codec);
}

bool ReadJpeg(jpeg_decompress_struct& codec, JpegErrors& errors, std::string_view bytes, int longestSide,
              Picture& picture) {
  // The first pass gives 0; an error in any call below comes back here with 1.
  if (setjmp(errors.jump)) return false;
  jpeg_mem_src(&codec, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
  jpeg_read_header(&codec, true);
  if (codec.image_width > unsigned(longestSide) || codec.image_height > unsigned(longestSide)) return false;
  // Reading the header sets a default, so this comes after it and before the start. The opacity is
  // filled with 255.
  codec.out_color_space = JCS_EXT_RGBA;
  jpeg_start_decompress(&codec);
  picture.width = codec.output_width;
  picture.height = codec.output_height;
  const size_t row = size_t(picture.width) * channels;
  picture.pixels.resize(row * picture.height);
  while (codec.output_scanline < codec.output_height) {
    JSAMPROW line = picture.pixels.data() + row * (picture.height - 1 - codec.output_scanline);
    jpeg_read_scanlines(&codec, &line, 1);
  }
  jpeg_finish_decompress(&codec);
  return true;
}

std::optional<Picture> DecodeJpeg(std::string_view bytes, int longestSide) {
  JpegErrors errors;
  jpeg_decompress_struct codec = {};
  // Creating the codec can already fail, so the errors must be in place before it.
  codec.err = &errors;
  jpeg_create_decompress(&codec);
  jpeg_progress_mgr progress = {};
  progress.progress_monitor = LimitScans;
  // Creating the codec clears this field, so it is set afterwards.
  codec.progress = &progress;
  Picture picture;
  const bool done = ReadJpeg(codec, errors, bytes, longestSide, picture);
  jpeg_destroy_decompress(&codec);
  if (!done) return std::nullopt;
  return picture;
}

bool WriteJpeg(jpeg_compress_struct& codec, JpegErrors& errors, const Picture& picture, int quality,
               unsigned char*& bytes, unsigned long& size) {
  if (setjmp(errors.jump)) return false;
  jpeg_mem_dest(&codec, &bytes, &size);
  codec.image_width = picture.width;
  codec.image_height = picture.height;
  codec.input_components = channels;
  codec.in_color_space = JCS_EXT_RGBA;
  // The defaults depend on the input colour space above, and would overwrite the quality and
  // sampling below.
  jpeg_set_defaults(&codec);
  jpeg_set_quality(&codec, quality, true);
  // The first component is brightness. By default it has twice the samples of the colours each
  // way; with equal factors the colours keep their full resolution.
  if (quality >= 100) codec.comp_info[0].h_samp_factor = codec.comp_info[0].v_samp_factor = 1;
  jpeg_start_compress(&codec, true);
  const size_t row = size_t(picture.width) * channels;
  while (codec.next_scanline < codec.image_height) {
    JSAMPROW line =
        const_cast<uint8_t*>(picture.pixels.data()) + row * (picture.height - 1 - codec.next_scanline);
    jpeg_write_scanlines(&codec, &line, 1);
  }
  jpeg_finish_compress(&codec);
  return true;
}

}  // namespace

std::optional<Picture> Picture::Decode(std::string_view bytes, int longestSide) {
  if (bytes.starts_with("\x89PNG")) return DecodePng(bytes, longestSide);
  if (bytes.starts_with("\xFF\xD8")) return DecodeJpeg(bytes, longestSide);
  return std::nullopt;
}

Picture Picture::Downscaled(int maxSide) const {
  const int side = std::max(width, height);
  if (side <= maxSide) return *this;
  // 4000 by 3000 with a limit of 1000 gives 1000 by 750. For 5000 by 2 the height would be 0 and
  // is raised to 1.
  Picture small{std::max(1, width * maxSide / side), std::max(1, height * maxSide / side), {}};
  small.pixels.reserve(size_t(small.width) * small.height * channels);
  for (int y = 0; y < small.height; ++y) {
    // Neighbouring spans meet without gap or overlap: 5 rows made into 2 are split into 0 to 2 and
    // 2 to 5, the end excluded.
    const int bottom = y * height / small.height, top = (y + 1) * height / small.height;
    for (int x = 0; x < small.width; ++x) {
      const int left = x * width / small.width, right = (x + 1) * width / small.width;
      // The index below starts at a multiple of four, so its remainder tells the colour part.
      uint64_t sums[channels] = {};
      for (size_t row = bottom; row < size_t(top); ++row)
        for (size_t i = (row * width + left) * channels; i < (row * width + right) * channels; ++i)
          sums[i % channels] += pixels[i];
      for (const uint64_t sum : sums)
        small.pixels.push_back(uint8_t(sum / ((top - bottom) * (right - left))));
    }
  }
  return small;
}

std::string Picture::EncodePng() const {
  png_image image = {};
  image.version = PNG_IMAGE_VERSION;
  image.width = width;
  image.height = height;
  image.format = PNG_FORMAT_RGBA;
  // An upper bound for the room. The write replaces it with the real size, to which the text is
  // then cut.
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
  std::string bytes(size, '\0');
  if (!png_image_write_to_memory(&image, bytes.data(), &size, false, pixels.data(), -width * channels,
                                 nullptr))
    throw std::runtime_error(image.message);
  bytes.resize(size);
  return bytes;
}

std::string Picture::EncodeJpeg(int quality) const {
  // With impossible sizes ruled out here, a failure further down can be put down to memory.
  if (width < 1 || height < 1 || width > JPEG_MAX_DIMENSION || height > JPEG_MAX_DIMENSION)
    throw std::runtime_error(Concat("no JPEG can hold a picture of ", width, " by ", height));
  JpegErrors errors;
  jpeg_compress_struct codec = {};
  codec.err = &errors;
  jpeg_create_compress(&codec);
  // With null the library allocates the room itself. It keeps the addresses of both variables and
  // stores the final pointer and size there, so they must outlive the codec's work; the bytes are
  // freed here.
  unsigned char* bytes = nullptr;
  unsigned long size = 0;
  const bool done = WriteJpeg(codec, errors, *this, quality, bytes, size);
  jpeg_destroy_compress(&codec);
  if (!done) throw std::bad_alloc();  // nothing else can go wrong; the codec may have freed the bytes by now
  const std::string result(reinterpret_cast<const char*>(bytes), size);
  free(bytes);
  return result;
}

}  // namespace engine
