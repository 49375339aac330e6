/*
 * Checks how sounds are decoded and how audio sources play them. The decoding tests build samples
 * with Ramp, turn them into real file bytes with Encode and compare what Decode returns. The
 * source tests share a fixture with one speaker in a running App: they move time on with Step and
 * then look at IsPlaying, HeardVolume or the loudness that Hear measures. The last test reads a
 * sound through the registered asset reader, which needs RegisterAudioClasses first.
 */
#include <gmock/gmock.h>
#include <sndfile.h>

#include "engine/assets/AssetReader.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/Classes.h"
#include "engine/core/Clock.h"
#include "engine/core/Convert.h"
#include "engine/graphics/Camera.h"
#include "engine/platform/Files.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "support/Hearing.h"
#include "support/TemporaryFolder.h"

namespace engine {
namespace {

// Half a second that rises from silence.
SoundData Ramp(int channels) {
  SoundData sound{channels, 8000, {}};
  // The integer division gives all channels of one frame the same value. The last frame holds 3999
  // * 5 = 19995, which still fits an int16_t.
  for (int i = 0; i < 4000 * channels; ++i) sound.samples.push_back(static_cast<int16_t>(i / channels * 5));
  return sound;
}

// Lets libsndfile write a real file and returns its bytes. The format comes from the info alone,
// as the path has no extension. The file must be closed before it is read, because closing
// completes it, and the folder lives until the bytes have been returned.
std::string Encode(const SoundData& sound, int format) {
  const TemporaryFolder folder;
  const std::string path = folder / "sound";
  SF_INFO info{0, sound.rate, sound.channels, format, 0, 0};
  SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
  // This call counts single samples, not frames, so the size of a stereo vector is passed
  // undivided.
  sf_write_short(file, sound.samples.data(), static_cast<sf_count_t>(sound.samples.size()));
  sf_close(file);
  return Files::Read(path);
}

TEST(SoundData, DecodesWavAndOgg) {
  for (const int channels : {1, 2}) {
    const SoundData original = Ramp(channels);
    const SoundData wav = SoundData::Decode(Encode(original, SF_FORMAT_WAV | SF_FORMAT_PCM_16));
    EXPECT_EQ(wav.channels, channels);
    EXPECT_EQ(wav.rate, 8000);
    EXPECT_EQ(wav.samples, original.samples);
    const SoundData ogg = SoundData::Decode(Encode(original, SF_FORMAT_OGG | SF_FORMAT_VORBIS));
    EXPECT_EQ(ogg.Length(), 0.5f);
    // Vorbis loses detail, so one sample from the middle is compared loosely: frame 2000 holds
    // 10000 and may be off by 500.
    EXPECT_NEAR(ogg.samples[2000 * channels], original.samples[2000 * channels], 500);
  }
  EXPECT_THROW(SoundData::Decode("no sound at all"), std::runtime_error);
  EXPECT_THROW(SoundData::Decode(""), std::runtime_error);

  // Silence packs very well as FLAC, yet these samples take 140 million bytes once decoded, so the
  // size of the file says nothing about the memory it needs.
  const SoundData silence{2, 44100, std::vector<int16_t>(70'000'000)};
  EXPECT_THROW(SoundData::Decode(Encode(silence, SF_FORMAT_FLAC | SF_FORMAT_PCM_16)), std::runtime_error)
      << "a small file that fills the memory";
}

// The app is declared first, so it exists before the speaker is made and outlives the handle to
// the sound. The clock setting is shared by the whole process, which is why the destructor takes
// it back.
struct AudioSourceTest : testing::Test {
  AudioSourceTest() {
    Clock::LetRealTimeFollowFrames(true);
    source.SetSound(sound);
  }
  ~AudioSourceTest() override { Clock::LetRealTimeFollowFrames(false); }

  App app;
  Held<Sound> sound = MakeAsset<Sound>(Ramp(1));
  SceneObject& object = SceneObject::New("speaker");
  AudioSource& source = object.Add<AudioSource>();
};

TEST_F(AudioSourceTest, PlaysForTheLengthOfItsSound) {
  EXPECT_FALSE(source.IsPlaying());
  Clock::SetScale(0);  // sounds go on while the game stands still
  source.Play();
  // The sound lasts 0.5 seconds. It plays for 0.3, the 5 paused seconds don't count, 0.1 more
  // makes 0.4 and it still plays, and the last 0.2 carry it past the end.
  app.Step(0.3f);
  EXPECT_TRUE(source.IsPlaying());
  source.Pause();
  EXPECT_FALSE(source.IsPlaying());
  app.Step(5);
  source.Resume();
  app.Step(0.1f);
  EXPECT_TRUE(source.IsPlaying());
  app.Step(0.2f);
  EXPECT_FALSE(source.IsPlaying());

  source.SetLoops(true);
  source.Play();
  app.Step(7);
  EXPECT_TRUE(source.IsPlaying());
  source.Stop();
  EXPECT_FALSE(source.IsPlaying());
}

TEST_F(AudioSourceTest, FollowsItsObject) {
  object.SetActive(false);
  source.Play();
  EXPECT_FALSE(source.IsPlaying());
  object.SetActive(true);
  EXPECT_TRUE(source.IsPlaying());
  object.SetActive(false);
  EXPECT_FALSE(source.IsPlaying());
  // Activating the object started the source before; with this switched off, the same step leaves
  // it silent.
  source.SetPlaysOnStart(false);
  object.SetActive(true);
  EXPECT_FALSE(source.IsPlaying());

  source.Play();
  // The sound goes away while it is playing. The source has to stop by itself, and the next frame
  // has to run without it.
  DestroyNow(sound);
  EXPECT_FALSE(source.IsPlaying());
  app.Step(0.1f);
}

TEST_F(AudioSourceTest, FadesWithTheDistanceFromTheCamera) {
  Camera& camera = SceneObject::New("camera").Add<Camera>();
  camera.SetMain(true);
  source.SetVolume(0.5f);
  source.SetDistances(10, 50);
  const auto heardAt = [&](float distance) {
    object.GetTransform().SetPosition({0, 0, distance});
    return source.HeardVolume();
  };
  EXPECT_EQ(heardAt(90), 0.5f) << "a flat one is heard everywhere";
  source.SetSpatial(true);
  EXPECT_EQ(heardAt(5), 0.5f);
  // Between the two distances the volume falls in a straight line: (50 - 30) / (50 - 10) is a
  // half, and half of the set volume 0.5 is 0.25.
  EXPECT_FLOAT_EQ(heardAt(30), 0.25f);
  EXPECT_EQ(heardAt(90), 0);
  // Distance counts from the main camera, not from the origin, so the same place is now heard in
  // full.
  camera.GetTransform().SetPosition({0, 0, 90});
  EXPECT_EQ(heardAt(90), 0.5f);
  source.Play();
  app.Step(0.1f);
}

TEST_F(AudioSourceTest, IsHeardFromItsSideAndByItsDistance) {
  SceneObject::New("camera").Add<Camera>().SetMain(true);
  source.SetSound(Tone(5));
  source.SetSpatial(true);
  source.SetDistances(10, 50);
  const auto hearAt = [&](const Vector3& position) {
    object.GetTransform().SetPosition(position);
    source.Play();
    return Hear();
  };
  const Loudness ahead = hearAt({0, 0, 10});
  EXPECT_GT(ahead.left, 0.1f);
  EXPECT_NEAR(ahead.left, ahead.right, 0.01f);
  EXPECT_NEAR(hearAt({0, 0, 30}).Both(), ahead.Both() / 2, 0.01f);
  EXPECT_LT(hearAt({0, 0, 50}).Both(), 0.001f);
  // Ten units is still within the full volume, so the difference between the ears comes from the
  // direction alone.
  const Loudness beside = hearAt({10, 0, 0});
  EXPECT_GT(beside.right, beside.left * 3);
  source.Pause();
  EXPECT_LT(Hear().Both(), 0.001f);
  source.Resume();
  EXPECT_NEAR(Hear().Both(), beside.Both(), 0.01f);
}

TEST_F(AudioSourceTest, PlaysOnceAtAPlace) {
  AudioSource::PlayAt(sound, {1, 2, 3});
  // The source made for the place is found by elimination: it is the one that isn't the fixture's.
  AudioSource* once = nullptr;
  for (const Ref<AudioSource>& each : Scenes::FindAll<AudioSource>())
    if (each != &source) once = each;
  ASSERT_TRUE(once);
  EXPECT_TRUE(once->IsPlaying());
  EXPECT_EQ(once->GetTransform().Position(), Vector3(1, 2, 3));
  Clock::SetScale(2);  // a faster game doesn't cut it
  app.Step(0.4f);
  EXPECT_TRUE(once->IsPlaying());
  app.Step(0.7f);
  app.Step(0);
  EXPECT_EQ(Scenes::FindAll<AudioSource>().size(), 1u);
}

TEST(SoundAssets, AreReadFromBundles) {
  RegisterAudioClasses();
  const AssetReader* reader = FindAssetReader("sound");
  ASSERT_TRUE(reader);
  // A sound refers to no other asset here, so links that find nothing are enough.
  struct : AssetLinks {
    Value Find(const Value::Map&) const override { return {}; }
  } links;
  const AssetObjects made =
      (*reader)({"bgm_city", Encode(Ramp(2), SF_FORMAT_OGG | SF_FORMAT_VORBIS), {}})(links);
  ASSERT_EQ(made.size(), 1u);
  EXPECT_EQ(FromValue<Ref<Sound>>(Value(made[0].Reference()))->Length(), 0.5f);
}

}  // namespace
}  // namespace engine
