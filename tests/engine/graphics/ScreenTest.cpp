#include <gtest/gtest.h>

#include "engine/graphics/Screen.h"

namespace engine {
namespace {

TEST(ScreenTest, AWindowThatWasScaledDownToBeTurnedBecomesLargeAgain) {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);  // its display is wider than high
  // Stays open: graphics drivers leak when they are unloaded.
  static Screen& screen = *new Screen(Screen::Kind::Window, 900, 300);
  if (screen.GetKind() != Screen::Kind::Window) GTEST_SKIP() << "nothing to draw on";
  screen.SetLandscape(true);
  EXPECT_LT(screen.WindowSize().y, 900);
  screen.SetLandscape(false);
  EXPECT_EQ(screen.WindowSize(), Vector2(900, 300));
  EXPECT_EQ(screen.Size(), Vector2(900, 300));

  for (const bool isLandscape : {true, false}) {
    screen.SetFullScreen(true);
    screen.SetLandscape(isLandscape);
    screen.SetFullScreen(false);
    EXPECT_EQ(screen.WindowSize().x < screen.WindowSize().y, isLandscape) << "it shows the turned picture";
  }
  EXPECT_EQ(screen.WindowSize(), Vector2(900, 300));
}

}  // namespace
}  // namespace engine
