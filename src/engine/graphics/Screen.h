#pragma once

#include <memory>
#include <string>

#include "engine/core/Event.h"
#include "engine/core/Math.h"
#include "engine/graphics/Picture.h"

union SDL_Event;

namespace engine {

class RenderTexture;

// What the program draws on: a window, a picture in memory, or nothing at all. Open it once the App is there;
// it then takes part in each frame.
class Screen : public Object {
 public:
  enum class Kind { Window, OffScreen, None };

  // Takes the next kind down where one can't be had.
  Screen(Kind kind, int width, int height, const std::string& title = {});
  ~Screen() override;

  // The one opened last; without any, one of kind None.
  static Screen& Current();

  Kind GetKind() const { return kind_; }
  int Width() const { return width_; }  // in pixels
  int Height() const { return height_; }
  Vector2 Size() const { return {float(width_), float(height_)}; }
  bool IsFullScreen() const { return isFullScreen_; }
  void SetSize(int width, int height, bool fullScreen = false);

  Vector2 DisplaySize() const;
  float DotsPerInch() const;
  // Whether the display may go dark while nobody touches anything.
  bool MaySleep() const { return maySleep_; }
  void SetMaySleep(bool may);

  // 0 plain, 1 usual, 2 best: how much work goes into shadows and smooth edges.
  int Quality() const { return quality_; }
  void SetQuality(int level);

  // Whatever the system tells about keys, fingers, the pointer and the window; at the start of each frame.
  Event<const SDL_Event&> Received;
  Event<> SizeChanged;

  // The last frame as it was shown.
  Picture LastFrame() const;

  // What is shown once a frame is complete; null without a context.
  RenderTexture* Target() const;
  // Shows it now; each frame ends with this.
  void Show();

 private:
  struct Window;

  void Receive();  // in each frame's input phase
  void Draw();     // in its drawing phase
  void Resize(int width, int height);

  Kind kind_;
  int width_, height_;
  bool isFullScreen_ = false;
  bool maySleep_ = true;
  int quality_ = 1;
  std::unique_ptr<Window> window_;
  Screen* former_;  // was open before
};

}  // namespace engine
