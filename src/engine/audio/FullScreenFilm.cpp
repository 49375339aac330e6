/*
 * Plays one film in a blocking loop: it waits until the film is ready, starts its sound, then
 * draws the picture for the elapsed time until the film ends or input cancels it. Sound and
 * pictures aren't tied together: they start at the same moment, and from then on the stopwatch
 * alone picks the picture.
 */
#include "engine/audio/FullScreenFilm.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <array>
#include <thread>

#include "engine/audio/Film.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/graphics/Painter.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Screen.h"

namespace engine {
namespace {

constexpr SDL_EventType presses[] = {SDL_KEYDOWN, SDL_FINGERDOWN, SDL_MOUSEBUTTONDOWN};

// Takes what was pressed; everything else waits for the program's next frame.
bool WasCancelled() {
  SDL_PumpEvents();
  // Looked for but not flushed, unlike the presses: a quit ends the film and is still in the queue
  // for the program's own loop.
  bool was = SDL_HasEvent(SDL_QUIT);
  for (const SDL_EventType press : presses) {
    was = was || SDL_HasEvent(press);
    SDL_FlushEvent(press);
  }
  return was;
}

void Show(const Texture& picture) {
  Screen& screen = Screen::Current();
  screen.Target()->DrawHere(true);
  glViewport(0, 0, screen.Width(), screen.Height());
  glDisable(GL_SCISSOR_TEST);
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);

  // As large as fits, in the middle.
  const Vector2 size = picture.Size(), room = screen.Size();
  const float scale = std::min(room.x / size.x, room.y / size.y);
  // The share of the room that the picture covers. For 1920x1080 in a room of 1000x1000 the scale
  // is 0.52, so x is 1 and y is 0.5625, with black above and below.
  const float x = size.x * scale / room.x, y = size.y * scale / room.y;
  const std::array<PaintVertex, 4> corners{
      {{{-x, -y}, {0, 0}}, {{-x, y}, {0, 1}}, {{x, y}, {1, 1}}, {{x, -y}, {1, 0}}}};
  constexpr std::array<uint32_t, 6> triangles{0, 1, 2, 0, 2, 3};
  {
    Painter painter(room);
    painter.Draw(Matrix4(), corners, triangles, &picture);
  }
  screen.Show();
}

}  // namespace

void PlayFullScreenFilm(const std::string& address) {
  if (Screen::Current().GetKind() != Screen::Kind::Window) return;
  Film film(address);
  constexpr std::chrono::milliseconds pause(5);
  WasCancelled();  // what was pressed before doesn't count
  while (!film.IsReady()) {
    if (WasCancelled()) return;
    std::this_thread::sleep_for(pause);
  }
  if (!film.Error().empty()) return Log::Error("The film " + address + " can't be played: " + film.Error());

  std::unique_ptr<Voice> voice;
  if (film.GetSound()) voice = std::make_unique<Voice>(film.GetSound()->Buffer(), false);
  if (voice) voice->Play();
  const Stopwatch watch;
  for (bool isOver = false; !isOver && !WasCancelled();) {
    const double time = static_cast<double>(watch.Milliseconds()) / 1000;
    // Set before drawing, so the turn that finds the time used up still shows the last picture
    // once.
    isOver = time >= film.Length();
    isOver ? film.ShowLast() : film.Show(time);
    Show(*film.GetTexture());
  }
}

}  // namespace engine
