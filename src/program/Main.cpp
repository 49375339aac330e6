/*
 * Starts the program, runs the game's frames and turns the outcome into an exit status. The
 * options are read first, then Run sets the folders, registers the game's classes, builds the
 * engine's parts and loads the first scene before the frame loop begins. Errors travel as
 * exceptions up to main, which prints them: 2 stands for a wrong option or folder, 1 for other
 * failures.
 */
#include <SDL_video.h>

#include <chrono>
#include <cstdio>
#include <thread>

#include "app/lua/GameClasses.h"
#include "engine/assets/Content.h"
#include "engine/core/Allocator.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/platform/Files.h"
#include "engine/platform/Folders.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Ui.h"
#include "program/Options.h"

namespace {

using Steady = std::chrono::steady_clock;

constexpr float phoneAspect = 9.0f / 16;  // the widest that the screens are laid out for

// Runs frames at the asked rate until the program is closed.
void RunFrames(engine::App& app, const Options& options) {
  Steady::time_point last = Steady::now();
  for (int frame = 0; !app.WantsToQuit() && (options.frames == 0 || frame < options.frames); ++frame) {
    const int rate = options.framesPerSecond ? options.framesPerSecond : engine::Clock::TargetRate();
    // Counts from the start of the last frame, so the work done in it is part of the wait: at 30
    // frames a second, 10 ms of work leave about 23 ms. A frame that took longer isn't followed by
    // a sleep, and a rate of 0 or less never sleeps.
    if (rate > 0) std::this_thread::sleep_until(last + std::chrono::duration<double>(1.0 / rate));
    const Steady::time_point now = Steady::now();
    // After a long pause the game goes on where it was, in place of leaping ahead.
    app.Step(std::min(std::chrono::duration<float>(now - last).count(), 0.33f));
    last = now;
    engine::Preferences::Shared().SaveInPassing();
  }
}

int Run(const Options& options) {
  engine::Folders::Set({options.package, options.data});
  RegisterGameClasses();
  // These locals are destroyed in reverse order, so the content outlives the app, and both outlive
  // the screen, input and Ui.
  engine::Content content;
  engine::App app;
  using Kind = engine::Screen::Kind;
  engine::Screen screen(options.headless ? Kind::OffScreen : Kind::Window, options.width, options.height,
                        "Varnmark");
  // Without a display SDL opens a window that nobody sees.
  if (!options.headless &&
      (screen.GetKind() != Kind::Window || SDL_GetCurrentVideoDriver() == std::string_view("offscreen")))
    throw std::runtime_error("no window with OpenGL 3.3 can be opened here; --headless plays without one");
  screen.SetMaxAspect(phoneAspect);
  const engine::Input input;
  const engine::Ui ui;
  if (!engine::Scenes::Load("GameApp"))
    throw OptionError("\"" + options.package +
                      "\" holds no installed game: its scene \"GameApp\" is missing");

  RunFrames(app, options);
  // Has to happen here, while the screen still exists.
  if (!options.screenshot.empty()) engine::Files::Write(options.screenshot, screen.Screenshot().EncodePng());
  return 0;
}

}  // namespace

int main(int argc, char** argv) {
  engine::ConfigureAllocator();
  try {
    const Options options = Options::Parse({argv + 1, argv + argc});
    if (options.help) {
      std::fputs(Options::Help(), stdout);
      return 0;
    }
    const int status = Run(options);
    // Run has returned, so its app and scenes are already destroyed and what they stored on the
    // way out is included.
    engine::Preferences::Shared().Save();  // what the last hooks have set
    return status;
  } catch (const OptionError& error) {
    // Must stand before the general handler, which would catch this type too.
    std::fprintf(stderr, "varnmark: %s\n", error.what());
    return 2;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "varnmark: %s\n", error.what());
    return 1;
  }
}
