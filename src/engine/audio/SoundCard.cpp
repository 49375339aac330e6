#include "engine/audio/SoundCard.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/alc.h>
#include <AL/alext.h>
#include <SDL.h>

#include <chrono>
#include <memory>
#include <semaphore>
#include <thread>

#include "engine/core/Log.h"

namespace engine {
namespace {

constexpr int rate = 44100;
constexpr ALCint format[] = {
    ALC_FREQUENCY, rate, ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, 0};
bool wantsLoopback = false;

// Plays the mix on the desktop's usual device. While there is none, it looks for one now and then.
class Speakers {
 public:
  explicit Speakers(ALCdevice* mixer) : mixer_(mixer) {
    if (!Open()) Log::Warning("No sound device: all sounds are silent");
    thread_ = std::thread([this] { Watch(); });
  }
  ~Speakers() {
    isOver_.release();
    thread_.join();
    SDL_PauseAudioDevice(device_, true);  // not closed: that waits until a suspended device goes on
  }

 private:
  bool Open() {
    SDL_AudioSpec spec{};
    spec.freq = rate;
    spec.format = AUDIO_F32SYS;
    spec.channels = 2;
    spec.samples = 3072;  // 70 ms: a smaller buffer crackles on a busy machine
    spec.userdata = mixer_;
    spec.callback = [](void* mixer, Uint8* samples, int size) {
      alcRenderSamplesSOFT(static_cast<ALCdevice*>(mixer), samples, size / int(2 * sizeof(float)));
    };
    // Where none is listed, opening one only writes errors to the terminal.
    const bool isThere = SDL_AudioInit(nullptr) == 0 && SDL_GetNumAudioDevices(false) > 0;
    device_ = isThere ? SDL_OpenAudioDevice(nullptr, false, &spec, nullptr, 0) : 0;
    device_ ? SDL_PauseAudioDevice(device_, false) : SDL_AudioQuit();
    return device_;
  }

  void Watch() {
    constexpr int secondsBetweenTries = 10;
    std::vector<float> unheard(2 * rate);
    auto time = std::chrono::steady_clock::now();
    for (int second = 1; !isOver_.try_acquire_until(time += std::chrono::seconds(1)); ++second) {
      if (SDL_GetAudioDeviceStatus(device_) == SDL_AUDIO_PLAYING) continue;
      if (!device_) alcRenderSamplesSOFT(mixer_, unheard.data(), rate);  // or they would start late
      if (device_ || second % secondsBetweenTries == 0) Open();
    }
    SDL_TLSCleanup();  // SDL keeps each thread's last error
  }

  ALCdevice* mixer_;
  SDL_AudioDeviceID device_ = 0;
  std::binary_semaphore isOver_{0};
  std::thread thread_;
};

// OpenAL only mixes. When it plays, too, it can't change to another device.
struct Card {
  ALCdevice* device = alcLoopbackOpenDeviceSOFT(nullptr);
  ALCcontext* context = device ? alcCreateContext(device, format) : nullptr;
  std::unique_ptr<Speakers> speakers;

  Card() {
    alcMakeContextCurrent(context);
    if (!wantsLoopback) speakers = std::make_unique<Speakers>(device);
  }
  ~Card() {
    speakers = nullptr;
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
  if (!IsOpen() || TheCard().speakers) return {};
  const int frames = static_cast<int>(seconds * rate);
  std::vector<float> samples(frames * 2);
  alcRenderSamplesSOFT(TheCard().device, samples.data(), frames);
  return samples;
}

}  // namespace engine
