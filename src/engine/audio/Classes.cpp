/*
 * Gathers the registrations of the audio classes in one call, so that callers needn't know each
 * class.
 */
#include "engine/audio/Classes.h"

#include "engine/audio/AudioSource.h"
#include "engine/audio/Sound.h"
#include "engine/audio/VideoPlayer.h"
#include "engine/core/Class.h"

namespace engine {

void RegisterAudioClasses() {
  Register<Sound>();
  Register<AudioSource>();
  Register<VideoPlayer>();
  RegisterSoundAssetKind();
}

}  // namespace engine
