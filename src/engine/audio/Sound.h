/*
 * An asset that keeps a sound's length and its card buffer; voices share the buffer, so it lasts
 * as long as one of them needs it, even after the Sound is gone.
 */
#pragma once

#include <memory>

#include "engine/audio/Voice.h"
#include "engine/core/Asset.h"

namespace engine {

// A sound that audio sources play.
class Sound : public Asset {
 public:
  explicit Sound(const SoundData& data)
      : length_(data.Length()), buffer_(std::make_shared<VoiceBuffer>(data)) {}

  float Length() const { return length_; }  // in seconds
  const std::shared_ptr<VoiceBuffer>& Buffer() const { return buffer_; }

 private:
  friend void Describe(Class<Sound>& type);

  float length_;
  std::shared_ptr<VoiceBuffer> buffer_;
};

void RegisterSoundAssetKind();

}  // namespace engine
