#pragma once

namespace engine {

// Counts the work that other threads do for the game: jobs, background threads and web requests. A test waits
// for it between frames, so that the number of frames doesn't depend on the machine's speed.
struct BackgroundWork {
  static void Begin();
  static void End();  // once its result can be read
  static void WaitUntilIdle();
};

}  // namespace engine
