/*
 * Drives a Film from step to step. Prepare creates it, OnStep polls it until it is ready or has
 * failed and raises the matching event, and then shows the picture for the real time since Begin.
 * A Play that comes too early is kept in isWanted_. While isPrepared_ is set, film_ is not null;
 * the header's getters rely on that.
 */
#include "engine/audio/VideoPlayer.h"

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

namespace engine {

void VideoPlayer::SetAddress(std::string address) {
  Stop();
  film_ = nullptr;
  isPrepared_ = false;
  address_ = std::move(address);
}

void VideoPlayer::OnEnabled() {
  if (playsOnStart_ && !address_.empty()) Play();
}

void VideoPlayer::Prepare() {
  // A film that exists is kept. After a failure film_ is null again, so the next call tries anew.
  if (!film_) film_ = std::make_unique<Film>(address_);
}

void VideoPlayer::Play() {
  Prepare();
  if (isPrepared_)
    Begin();
  else
    isWanted_ = true;
}

void VideoPlayer::Begin() {
  isWanted_ = false;
  isPlaying_ = true;
  // Each loop comes through here too, so clock and sound start over together.
  start_ = Clock::Real();
  if (!audioSource_) return;
  audioSource_->SetSound(film_->GetSound());
  audioSource_->SetLoops(loops_);
  audioSource_->Play();
}

void VideoPlayer::Stop() {
  // Unless the film is playing, the source is left alone: it may be playing something else.
  if (isPlaying_ && audioSource_) audioSource_->Stop();
  isPlaying_ = isWanted_ = false;
}

void VideoPlayer::OnStep() {
  if (film_ && !isPrepared_) {
    if (!film_->IsReady()) return;
    // A copy, because the film is destroyed before the text is used.
    if (const std::string error = film_->Error(); !error.empty()) {
      film_ = nullptr;
      isWanted_ = false;
      Log::Error("The film " + address_ + " can't be played: " + error);
      return Failed.Raise(this, error);
    }
    isPrepared_ = true;
    if (isWanted_) Begin();
    Prepared.Raise(this);
  }
  // Tested after Prepared was raised: a handler that calls Stop or SetAddress clears isPlaying_,
  // so the lines below don't touch a film that is gone.
  if (!isPlaying_) return;
  const double time = Clock::Real() - start_;
  if (time < film_->Length())
    film_->Show(time);
  else if (loops_)
    Begin();
  else
    Stop();
}

void Describe(Class<VideoPlayer>& type) {
  using V = VideoPlayer;
  type.Base<Behaviour>()
      .Field<&V::Address, &V::SetAddress>()
      .Field<&V::Loops, &V::SetLoops>()
      .Field<&V::PlaysOnStart, &V::SetPlaysOnStart>()
      .Field<&V::audioSource_>("AudioSource")
      .Property<&V::IsPrepared>()
      .Property<&V::IsPlaying>()
      .Property<&V::FrameCount>()
      .Property<&V::FrameRate>()
      .Property<&V::GetTexture>("Texture")
      .Event<&V::Prepared>()
      .Event<&V::Failed>()
      .Method<&V::Prepare>()
      .Method<&V::Play>()
      .Method<&V::Stop>();
}

}  // namespace engine
