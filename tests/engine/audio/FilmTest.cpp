/*
 * Plays a short film through VideoPlayer and through PlayFullScreenFilm and judges the result by
 * the colours at fixed points. The player's tests let real time follow the frames, so the film
 * advances by what App::Step is given, while decoding takes its own time and is waited for. The
 * full-screen test runs in true time, because its call returns only when the film is over.
 */
#include <SDL.h>
#include <gmock/gmock.h>
#include <stdlib.h>

#include <atomic>
#include <thread>

#include "engine/audio/FullScreenFilm.h"
#include "engine/audio/VideoPlayer.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/graphics/Screen.h"
#include "engine/platform/Files.h"
#include "engine/scene/App.h"
#include "engine/scene/SceneObject.h"
#include "support/OutlivesEvent.h"
#include "support/TemporaryFolder.h"
#include "support/WaitUntil.h"

namespace engine {
namespace {

// One second with a tone: red above blue, from the middle on green above blue. Its width is no
// multiple of 8.
const std::string film = "tests/engine/audio/film.mp4";

std::string ColorAt(const Picture& picture, int x, int y) {
  // Four bytes a pixel, row by row from the bottom, so a small y is low in the picture.
  const uint8_t* pixel = &picture.pixels[(size_t(y) * picture.width + x) * 4];
  const char* names[] = {"red", "green", "blue"};
  for (int i = 0; i < 3; ++i)
    if (pixel[i] > 180 && pixel[(i + 1) % 3] < 80 && pixel[(i + 2) % 3] < 80) return names[i];
  return "none";
}

struct FilmInPackage : TemporaryInstallation {
  // The package is the folder with the test film, while everything written goes into the temporary
  // folder.
  FilmInPackage() { Folders::Set({.package = "tests/engine/audio", .data = *this / "data"}); }
};

struct VideoTest : testing::Test {
  VideoTest() {
    Clock::LetRealTimeFollowFrames(true);
    player.SetPlaysOnStart(false);
    player.Prepared.Add(OutlivesEvent([&](VideoPlayer*) { heard += "prepared "; }));
    player.Failed.Add(OutlivesEvent([&](VideoPlayer*, const std::string&) { heard += "failed "; }));
  }
  // The setting is static and would otherwise carry over into later tests.
  ~VideoTest() override { Clock::LetRealTimeFollowFrames(false); }
  bool WaitFor(const auto& condition) {
    return WaitUntil([&] {
      // A step of 0 lets the player take up what has been decoded without moving the film on.
      app.Step(0);
      return condition();
    });
  }
  std::string Top() { return ColorAt(player.GetTexture()->Pixels(), 65, 60); }

  const FilmInPackage folder;
  App app;
  VideoPlayer& player = SceneObject::New("screen").Add<VideoPlayer>();
  std::string heard;
};

TEST_F(VideoTest, PlaysPicturesAndSoundInTime) {
  AudioSource& speaker = SceneObject::New("speaker").Add<AudioSource>();
  player.SetAudioSource(&speaker);
  player.SetAddress("file://" + film);
  player.Prepare();
  EXPECT_FALSE(player.IsPrepared());
  ASSERT_TRUE(WaitFor([&] { return player.IsPrepared(); }));
  EXPECT_EQ(heard, "prepared ");
  EXPECT_EQ(player.FrameCount(), 10);
  EXPECT_EQ(player.FrameRate(), 10);
  EXPECT_EQ(Top(), "red");
  EXPECT_EQ(ColorAt(player.GetTexture()->Pixels(), 5, 3), "blue");
  EXPECT_FALSE(player.IsPlaying());

  player.Play();
  EXPECT_TRUE(speaker.IsPlaying());
  EXPECT_NEAR(speaker.GetSound()->Length(), 1, 0.1f);
  // The film is at 0.4 s, still red; 0.3 s more takes it to 0.7 s, past the change to green at 0.5
  // s.
  app.Step(0.4f);
  EXPECT_EQ(Top(), "red");
  app.Step(0.3f);
  EXPECT_TRUE(WaitFor([&] { return Top() == "green"; }));
  app.Step(0.4f);
  EXPECT_FALSE(player.IsPlaying());
  EXPECT_EQ(Top(), "green") << "the last picture stays";

  player.SetLoops(true);
  player.Play();
  EXPECT_TRUE(WaitFor([&] { return Top() == "red"; }));
  // 1.1 s is longer than the film, so a player that did not loop would have stopped.
  app.Step(1.1f);
  EXPECT_TRUE(player.IsPlaying());
  player.Stop();
  EXPECT_FALSE(speaker.IsPlaying());
}

TEST_F(VideoTest, TellsWhatCantBePlayed) {
  const std::string own = folder / "data/files/";
  Files::Write(own + "broken.mp4", Files::Read(film).substr(0, 3000));
  // A playlist under the name of a film. It points to a file two folders up that exists and can be
  // played, so it must fail for where it leads and not for a missing file.
  Files::Write(own + "list.mp4",
               "#EXTM3U\n#EXT-X-TARGETDURATION:1\n#EXTINF:1\n../../foreign.mp4\n#EXT-X-ENDLIST\n");
  Files::Write(folder / "foreign.mp4", Files::Read(film));
  Log::SetTerminal(false);
  for (const std::string name : {"none.mp4", "broken.mp4", "list.mp4", "../../foreign.mp4"}) {
    player.SetAddress(own + name);
    player.Play();
    ASSERT_TRUE(WaitFor([&] { return !heard.empty(); })) << name;
    // Emptied for the next round, which would otherwise take this failure for its own.
    EXPECT_EQ(std::exchange(heard, ""), "failed ") << name;
    EXPECT_FALSE(player.IsPlaying());
    EXPECT_EQ(player.FrameRate(), 0);
    EXPECT_FALSE(player.GetTexture());
  }
  Log::SetTerminal(true);
}

TEST(FullScreenFilmTest, EndsWithTheFilmOrAKey) {
  const FilmInPackage folder;
  App app;
  const Stopwatch watch;
  PlayFullScreenFilm(film);
  EXPECT_LT(watch.Milliseconds(), 100) << "without a window";

  // Must be set before the Screen is made, as SDL reads it when its video part starts.
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  // Stays open: graphics drivers leak when they are unloaded.
  static Screen& screen = *new Screen(Screen::Kind::Window, 128, 256);
  if (screen.GetKind() != Screen::Kind::Window) GTEST_SKIP() << "nothing to draw on";
  const Stopwatch whole;
  PlayFullScreenFilm(film);
  const int64_t length = whole.Milliseconds();
  EXPECT_GT(length, 950);
  // The film keeps its shape in the tall window, which leaves black bars; y counts from the bottom
  // here too.
  const Picture last = screen.LastFrame();
  EXPECT_EQ(ColorAt(last, 64, 180), "green");
  EXPECT_EQ(ColorAt(last, 64, 70), "blue");
  EXPECT_EQ(ColorAt(last, 64, 250), "none") << "black above";

  std::atomic<bool> isOver = false;
  std::thread finger([&] {
    // Repeated every 20 ms, since a single press could come before the film has begun to listen.
    while (!isOver) {
      SDL_Event press{};
      press.type = SDL_KEYDOWN;
      SDL_PushEvent(&press);
      std::this_thread::sleep_for(std::chrono::milliseconds(20));
    }
  });
  const Stopwatch cancelled;
  PlayFullScreenFilm(film);
  EXPECT_LT(cancelled.Milliseconds(), length - 300);
  // Must come before join, or the thread would go on and join would never return.
  isOver = true;
  finger.join();
}

}  // namespace
}  // namespace engine
