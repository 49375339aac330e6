#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

enum class Packing { Gzip, Brotli };

std::string Pack(Packing packing, std::string_view bytes);
// Throws std::runtime_error when the bytes are damaged, cut short, followed by others, or unpack to more than
// `most`.
std::string Unpack(Packing packing, std::string_view bytes, uint64_t most);

// Unpacks in steps, so that neither side has to be in memory whole.
class Unpacker {
 public:
  Unpacker(Packing packing, uint64_t most);
  ~Unpacker();

  // Gives the next packed bytes; what they unpack to goes to `take` in pieces. Throws as Unpack does.
  void Feed(std::string_view packed, const std::function<void(std::string_view)>& take);
  // To be called after the last bytes; throws when some are missing.
  void Finish() const;

 private:
  struct Stream;
  struct GzipStream;
  struct BrotliStream;

  std::unique_ptr<Stream> stream_;
  uint64_t left_;
  bool ended_ = false;
};

}  // namespace engine
