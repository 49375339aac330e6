#pragma once

#include <optional>
#include <string>

#include "engine/audio/FilmReader.h"
#include "engine/audio/Sound.h"
#include "engine/core/Threads.h"
#include "engine/graphics/Texture.h"

namespace engine {

// A film that is decoded by the shared workers. Its owner asks for each picture in time.
class Film {
 public:
  // From a file, "file://..." or an address in the package.
  explicit Film(std::string address);

  // Whether its beginning was read, or couldn't be; nothing else may be asked before.
  bool IsReady();
  const std::string& Error() const { return error_; }  // empty when there is none

  double FrameRate() const { return frameRate_; }
  int64_t FrameCount() const { return frameCount_; }
  double Length() const { return frameRate_ > 0 ? static_cast<double>(frameCount_) / frameRate_ : 0; }
  Texture* GetTexture() const { return texture_; }
  Sound* GetSound() const { return sound_; }  // none when it is silent

  // Puts the picture of that time into the texture, as soon as it is decoded. Called in each frame.
  void Show(double seconds);
  // Decodes and shows the last picture before it returns.
  void ShowLast();

 private:
  void Prepare(const std::string& path);  // on a worker

  std::string error_;
  double frameRate_ = 0;
  int64_t frameCount_ = 0;
  Held<Texture> texture_;
  Held<Sound> sound_;

  // The job works on these.
  std::unique_ptr<FilmReader> reader_;
  std::optional<SoundData> soundData_;
  std::optional<Picture> picture_;
  Job job_;
};

}  // namespace engine
