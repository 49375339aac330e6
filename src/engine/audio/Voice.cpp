/*
 * Wraps OpenAL's buffers and sources. A name of 0 means that there is none, for want of a card or
 * a free source, and the methods then do nothing. A voice deletes its source before it lets go of
 * the shared buffer, as OpenAL won't delete a buffer that a source still uses.
 */
#include "engine/audio/Voice.h"

#include <AL/al.h>

#include "engine/audio/SoundCard.h"

namespace engine {

VoiceBuffer::VoiceBuffer(const SoundData& sound) {
  if (!SoundCard::IsOpen()) return;
  alGenBuffers(1, &name_);
  alBufferData(name_, sound.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, sound.samples.data(),
               static_cast<ALsizei>(sound.samples.size() * sizeof(int16_t)), sound.rate);
}

VoiceBuffer::~VoiceBuffer() {
  if (name_) alDeleteBuffers(1, &name_);
}

Voice::Voice(std::shared_ptr<const VoiceBuffer> buffer, bool loops) : buffer_(std::move(buffer)) {
  if (!buffer_->name_) return;
  // Clears any older error, so that the test below speaks only of alGenSources.
  alGetError();
  alGenSources(1, &name_);
  if (alGetError() != AL_NO_ERROR) {  // the card plays no more at once
    name_ = 0;
    return;
  }
  // Positions are measured from the listener, so SetDirection needn't know where the listener is.
  alSourcei(name_, AL_SOURCE_RELATIVE, AL_TRUE);
  alSourcef(name_, AL_ROLLOFF_FACTOR, 0);  // the volume is told
  alSourcei(name_, AL_BUFFER, static_cast<ALint>(buffer_->name_));
  SetLoops(loops);
}

Voice::~Voice() {
  if (name_) alDeleteSources(1, &name_);
}

void Voice::Pause() {
  if (name_) alSourcePause(name_);
}

void Voice::Play() {
  if (name_) alSourcePlay(name_);
}

void Voice::SetVolume(float volume) {
  if (name_) alSourcef(name_, AL_GAIN, volume);
}

void Voice::SetLoops(bool loops) {
  if (name_) alSourcei(name_, AL_LOOPING, loops);
}

void Voice::SetDirection(const Vector3& direction) {
  if (name_) alSource3f(name_, AL_POSITION, direction.x, direction.y, -direction.z);  // its z points back
}

}  // namespace engine
