/*
 * Plays a film's pictures with one job at a time, so that the worker and the owner's thread never
 * use the reader at once. Prepare opens the film, IsReady takes over its results, and each Show
 * uploads the finished picture and schedules the next.
 */
#include "engine/audio/Film.h"

#include "engine/platform/Folders.h"

namespace engine {

static std::string PathOf(const std::string& address) {
  if (const auto inPackage = Folders::Current().PackageFile(address)) return *inPackage;
  constexpr std::string_view file = "file://";
  return address.starts_with(file) ? address.substr(file.size()) : address;
}

// job_ is the last member, so the others exist before the worker touches them.
Film::Film(std::string address) : job_(Job::Schedule([this, path = PathOf(address)] { Prepare(path); })) {}

void Film::Prepare(const std::string& path) {
  try {
    if (!Folders::Current().Holds(path)) throw std::invalid_argument("no file of the client: " + path);
    reader_ = std::make_unique<FilmReader>(path);
    picture_ = reader_->Read(0);
    soundData_ = FilmReader::ReadSound(path);
  } catch (const std::exception& error) {
    error_ = error.what();
  }
}

bool Film::IsReady() {
  if (!job_.Finished()) return false;
  if (texture_ || !error_.empty()) return true;
  frameRate_ = reader_->FrameRate();
  frameCount_ = reader_->FrameCount();
  if (!soundData_->samples.empty()) sound_ = MakeAsset<Sound>(*soundData_);
  soundData_.reset();
  texture_ = MakeAsset<Texture>(std::move(*picture_));
  picture_.reset();
  return true;
}

void Film::ShowLast() {
  job_.Wait();
  // This one uploads what was pending and asks for the last picture; the second uploads that.
  Show(Length());
  job_.Wait();
  Show(Length());
}

void Film::Show(double seconds) {
  if (!job_.Finished()) return;
  // There is none when the time still falls on the picture shown.
  if (picture_) texture_->SetPixels(*picture_);
  picture_.reset();
  job_ = Job::Schedule([this, seconds] { picture_ = reader_->Read(seconds); });
}

}  // namespace engine
