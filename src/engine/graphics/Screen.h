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
//
// The window stands for a phone's screen. The game draws a picture, which is shown as large as fits in the
// middle of the window. Sizes and points are those of the picture unless their name says "window".
class Screen : public Object {
 public:
  enum class Kind { Window, OffScreen, None };

  // Takes the next kind down where one can't be had. A window too large for the display is scaled down.
  Screen(Kind kind, int width, int height, const std::string& title = {});
  ~Screen() override;

  // The one opened last; without any, one of kind None.
  static Screen& Current();

  Kind GetKind() const { return kind_; }
  int Width() const { return width_; }  // in pixels
  int Height() const { return height_; }
  Vector2 Size() const { return {float(width_), float(height_)}; }
  // Leaves the window as it is. Holds until the window is resized: then the picture follows the window again.
  void SetSize(int width, int height);
  // The largest ratio of width to height of the upright picture; a wider window gets bars at its sides.
  void SetMaxAspect(float aspect);

  bool IsLandscape() const { return isLandscape_; }
  void SetLandscape(bool landscape);  // turning swaps the sides of the window and of the picture

  bool IsFullScreen() const { return isFullScreen_; }
  void SetFullScreen(bool fullScreen);

  Vector2 WindowSize() const { return windowSize_; }
  // Where the picture lies, in the window's pixels.
  Rect AreaInWindow() const;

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

  // For tests: frames that nobody looks at are quicker without drawing.
  bool DrawsFrames() const { return drawsFrames_; }
  void SetDrawsFrames(bool draws) { drawsFrames_ = draws; }

  Picture LastFrame() const;   // the picture
  Picture Screenshot() const;  // the whole window, with the picture fitted into it

  // What is shown once a frame is complete; null without a context.
  RenderTexture* Target() const;
  // Shows it now; each frame ends with this.
  void Show();

 private:
  struct Window;

  void Receive();  // in each frame's input phase
  void Draw();     // in its drawing phase
  void Resize(int width, int height);
  void FillWindow();  // gives the picture the window's size, as far as its aspect may go
  void ResizeWindow(Vector2 size);
  void TurnWindow();
  void CopyPictureTo(unsigned framebuffer) const;

  Kind kind_;
  int width_, height_;
  Vector2 windowSize_;
  Vector2 sizeBeforeTurn_, sizeAfterTurn_;  // a window that was scaled down to be turned becomes large again
  float maxAspect_ = 0;                     // 0: any
  bool isLandscape_ = false;
  bool isFullScreen_ = false;
  bool wasLandscape_ = false;  // before the full screen
  bool drawsFrames_ = true;
  bool maySleep_ = true;
  int quality_ = 1;
  std::unique_ptr<Window> window_;
  Screen* former_;  // was open before
};

}  // namespace engine
