/*
 * Packs a whole text in one call and unpacks piece by piece, with gzip or Brotli. Unpacker hides
 * the two decoders behind Stream: Feed calls Step until the input is used up, counts each piece
 * against the limit and hands it to the caller. An Unpacker serves one packed stream, fed in
 * order; Finish must follow, since only it notices that the end never came.
 */
#include "engine/codecs/Compression.h"

#include <brotli/decode.h>
#include <brotli/encode.h>
#include <zlib.h>

#include <algorithm>
#include <limits>
#include <stdexcept>

namespace engine {
namespace {

constexpr int gzipWindow = 15 + 16;  // the largest window, with gzip's header and trailer
// zlib's counts are narrower than size_t, so GzipStream offers a larger input in several steps.
constexpr size_t largestStep = std::numeric_limits<int>::max();

// zlib takes its input as non-const, though it only reads it. The same cast serves for output,
// where the text must be a string that may be written.
unsigned char* Bytes(std::string_view text) {
  return reinterpret_cast<unsigned char*>(const_cast<char*>(text.data()));
}

[[noreturn]] void Fail(const char* what) {
  throw std::runtime_error(what);
}

std::string PackGzip(std::string_view bytes) {
  z_stream stream = {};
  if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, gzipWindow, 8, Z_DEFAULT_STRATEGY) != Z_OK)
    Fail("gzip can't start");
  std::string packed(deflateBound(&stream, bytes.size()), '\0');
  stream.next_in = Bytes(bytes);
  stream.avail_in = bytes.size();
  stream.next_out = Bytes(packed);
  stream.avail_out = packed.size();
  const int result = deflate(&stream, Z_FINISH);
  packed.resize(stream.total_out);
  // Freed before the result is tested, because Fail throws.
  deflateEnd(&stream);
  if (result != Z_STREAM_END) Fail("gzip can't pack this");
  return packed;
}

std::string PackBrotli(std::string_view bytes) {
  // Goes in as the room there is and comes back as the length that was used.
  size_t size = BrotliEncoderMaxCompressedSize(bytes.size());
  std::string packed(size, '\0');
  constexpr int quality = 9;  // the best two levels take many times as long
  if (!BrotliEncoderCompress(quality, BROTLI_DEFAULT_WINDOW, BROTLI_MODE_GENERIC, bytes.size(), Bytes(bytes),
                             &size, Bytes(packed)))
    Fail("Brotli can't pack this");
  packed.resize(size);
  return packed;
}

}  // namespace

struct Unpacker::Stream {
  virtual ~Stream() = default;
  // Takes bytes off the input and fills the output from its start; the result is how much.
  virtual size_t Step(std::string_view& packed, std::string& output, bool& ended) = 0;
};

struct Unpacker::GzipStream : Stream {
  GzipStream() {
    if (inflateInit2(&stream, gzipWindow) != Z_OK) Fail("gzip can't start");
  }
  ~GzipStream() override { inflateEnd(&stream); }

  size_t Step(std::string_view& packed, std::string& output, bool& ended) override {
    const size_t offered = std::min(packed.size(), largestStep);
    stream.next_in = Bytes(packed);
    stream.avail_in = offered;
    stream.next_out = Bytes(output);
    stream.avail_out = output.size();
    const int result = inflate(&stream, Z_NO_FLUSH);
    // Z_BUF_ERROR isn't damage: it says that nothing could be done, as when Feed asks for more
    // output after the input has run out.
    if (result != Z_OK && result != Z_STREAM_END && result != Z_BUF_ERROR) Fail("damaged gzip data");
    ended = result == Z_STREAM_END;
    // avail_in is now what was not used: with 100 bytes offered and 30 left, 70 are taken off.
    packed.remove_prefix(offered - stream.avail_in);
    return output.size() - stream.avail_out;
  }

  // Zeroed before the constructor's body runs; inflateInit2 reads the allocator fields, where null
  // means zlib's own.
  z_stream stream = {};
};

struct Unpacker::BrotliStream : Stream {
  BrotliStream() : state(BrotliDecoderCreateInstance(nullptr, nullptr, nullptr)) {
    if (!state) throw std::bad_alloc();
  }
  ~BrotliStream() override { BrotliDecoderDestroyInstance(state); }

  size_t Step(std::string_view& packed, std::string& output, bool& ended) override {
    size_t left = packed.size();
    size_t room = output.size();
    const uint8_t* next = Bytes(packed);
    uint8_t* out = Bytes(output);
    const BrotliDecoderResult result =
        BrotliDecoderDecompressStream(state, &left, &next, &room, &out, nullptr);
    if (result == BROTLI_DECODER_RESULT_ERROR) Fail("damaged Brotli data");
    // A wish for more input or more room also arrives here and just leaves it false; Feed decides
    // whether to go on.
    ended = result == BROTLI_DECODER_RESULT_SUCCESS;
    packed.remove_prefix(packed.size() - left);
    return output.size() - room;
  }

  BrotliDecoderState* state;
};

Unpacker::Unpacker(Packing packing, uint64_t most) : left_(most) {
  if (packing == Packing::Gzip)
    stream_ = std::make_unique<GzipStream>();
  else
    stream_ = std::make_unique<BrotliStream>();
}

// Defined here, where Stream is a complete type that can be deleted.
Unpacker::~Unpacker() = default;

void Unpacker::Feed(std::string_view packed, const std::function<void(std::string_view)>& take) {
  std::string output(1 << 16, '\0');
  // Starts as if the last output had been full, so Step runs at least once in each call until the
  // end is reached, even for empty input.
  size_t filled = output.size();
  // A full output may hide more that is ready.
  while (!ended_ && (!packed.empty() || filled == output.size())) {
    filled = stream_->Step(packed, output, ended_);
    // Tested before the piece is handed on, so the caller gets no more than the limit, and the
    // subtraction can't wrap. With a limit of 100000, a first piece of 65536 leaves 34464, and a
    // second full one fails.
    if (filled > left_) Fail("packed data that is larger than allowed");
    left_ -= filled;
    if (filled > 0) take({output.data(), filled});
  }
  // Input is left over only when the packed data has ended, so a second gzip member after the
  // first is refused too.
  if (!packed.empty()) Fail("bytes after the end of packed data");
}

void Unpacker::Finish() const {
  if (!ended_) Fail("packed data that is cut short");
}

std::string Pack(Packing packing, std::string_view bytes) {
  return packing == Packing::Gzip ? PackGzip(bytes) : PackBrotli(bytes);
}

std::string Unpack(Packing packing, std::string_view bytes, uint64_t most) {
  std::string unpacked;
  Unpacker unpacker(packing, most);
  unpacker.Feed(bytes, [&](std::string_view piece) { unpacked += piece; });
  // Empty input fails here, as it has no end mark.
  unpacker.Finish();
  return unpacked;
}

}  // namespace engine
