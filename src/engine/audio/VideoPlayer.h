#pragma once

#include <memory>

#include "engine/audio/AudioSource.h"
#include "engine/audio/Film.h"
#include "engine/core/Event.h"

namespace engine {

// Plays a film into a texture, in real time.
class VideoPlayer : public Behaviour {
 public:
  // A file or an address in the package.
  const std::string& Address() const { return address_; }
  void SetAddress(std::string address);
  bool Loops() const { return loops_; }
  void SetLoops(bool loops) { loops_ = loops; }
  // Whether it starts to play whenever the object becomes active.
  bool PlaysOnStart() const { return playsOnStart_; }
  void SetPlaysOnStart(bool plays) { playsOnStart_ = plays; }
  // What its sound comes from; none leaves it silent.
  void SetAudioSource(AudioSource* source) { audioSource_ = source; }

  // Starts to read the film's header. An event reports success or failure in a later frame.
  void Prepare();
  bool IsPrepared() const { return isPrepared_; }
  Event<VideoPlayer*> Prepared;
  Event<VideoPlayer*, std::string> Failed;  // and why

  void Play();  // from the start, as soon as it is prepared
  void Stop();
  bool IsPlaying() const { return isPlaying_; }

  // These are 0 or none until it is prepared, and after an error.
  int64_t FrameCount() const { return isPrepared_ ? film_->FrameCount() : 0; }
  double FrameRate() const { return isPrepared_ ? film_->FrameRate() : 0; }
  Texture* GetTexture() const { return isPrepared_ ? film_->GetTexture() : nullptr; }

 private:
  friend void Describe(Class<VideoPlayer>& type);

  void OnEnabled() override;
  void OnDisabled() override { Stop(); }
  void OnStep() override;
  void Begin();

  std::string address_;
  bool loops_ = false;
  bool playsOnStart_ = true;
  Ref<AudioSource> audioSource_;

  std::unique_ptr<Film> film_;
  bool isPrepared_ = false;
  bool isPlaying_ = false;
  bool isWanted_ = false;  // play it once it is prepared
  double start_ = 0;       // in real time
};

}  // namespace engine
