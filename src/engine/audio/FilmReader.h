#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "engine/audio/SoundData.h"
#include "engine/graphics/Picture.h"

namespace engine {

// Decodes the pictures of a film file. One thread at a time; errors are thrown as std::runtime_error.
class FilmReader {
 public:
  explicit FilmReader(const std::string& path);
  ~FilmReader();

  double FrameRate() const;
  int64_t FrameCount() const;

  // The one that is shown at that time; none when it is the one that was read last. An earlier time than
  // before starts over.
  std::optional<Picture> Read(double seconds);

  // All of a film's sound; without samples when it has none.
  static SoundData ReadSound(const std::string& path);

 private:
  struct Decoder;
  std::unique_ptr<Decoder> decoder_;
};

}  // namespace engine
