#include "engine/audio/SoundCard.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/alc.h>
#include <AL/alext.h>

#include "engine/core/Log.h"

namespace engine {
namespace {

constexpr int loopbackRate = 44100;
constexpr ALCint loopbackFormat[] = {ALC_FREQUENCY,
                                     loopbackRate,
                                     ALC_FORMAT_CHANNELS_SOFT,
                                     ALC_STEREO_SOFT,
                                     ALC_FORMAT_TYPE_SOFT,
                                     ALC_FLOAT_SOFT,
                                     0};
bool wantsLoopback = false;

struct Card {
  const bool isLoopback = wantsLoopback;
  ALCdevice* device = isLoopback ? alcLoopbackOpenDeviceSOFT(nullptr) : alcOpenDevice(nullptr);
  ALCcontext* context = device ? alcCreateContext(device, isLoopback ? loopbackFormat : nullptr) : nullptr;

  Card() {
    if (context)
      alcMakeContextCurrent(context);
    else
      Log::Warning("No sound device: all sounds are silent");
  }
  ~Card() {
    alcMakeContextCurrent(nullptr);
    if (context) alcDestroyContext(context);
    if (device) alcCloseDevice(device);
  }
};

const Card& TheCard() {
  static const Card card;
  return card;
}

}  // namespace

bool SoundCard::IsOpen() {
  return TheCard().context;
}

void SoundCard::UseLoopback() {
  wantsLoopback = true;
}

std::vector<float> SoundCard::Render(float seconds) {
  if (!IsOpen() || !TheCard().isLoopback) return {};
  const int frames = static_cast<int>(seconds * loopbackRate);
  std::vector<float> samples(frames * 2);
  alcRenderSamplesSOFT(TheCard().device, samples.data(), frames);
  return samples;
}

}  // namespace engine
