#include "engine/graphics/Screen.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/graphics/FrameDrawing.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/platform/Device.h"
#include "engine/scene/App.h"

namespace engine {

static Screen* current = nullptr;

// Scaled down, if need be, so that a window of that size fits on the display with its title bar.
static Vector2 FitOnDisplay(Vector2 size, int display) {
  constexpr float titleBar = 48;
  SDL_Rect room;
  if (SDL_GetDisplayUsableBounds(display, &room)) return size;
  const float scale = std::min({1.0f, float(room.w) / size.x, (float(room.h) - titleBar) / size.y});
  return {std::round(size.x * scale), std::round(size.y * scale)};
}

struct Screen::Window {
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
  uint32_t number = 0;  // of the context
  Held<RenderTexture> picture;
  Vector2 formerSize;  // before it was turned, or filled the display
  SDL_Point formerCorner{};
  bool wasMaximized = false;

  ~Window() {
    picture = nullptr;
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }

  bool IsMaximized() const { return SDL_GetWindowFlags(window) & SDL_WINDOW_MAXIMIZED; }

  // Scaled down if need be. It goes back to where it last had that size on this display, or to the middle. A
  // maximized one stays as it is.
  void Resize(Vector2 size) {
    if (IsMaximized()) return;
    const int display = SDL_GetWindowDisplayIndex(window);
    const int middle = SDL_WINDOWPOS_CENTERED_DISPLAY(display);
    size = FitOnDisplay(size, display);
    const SDL_Point corner = std::exchange(formerCorner, Corner());
    const SDL_Rect place{corner.x, corner.y, int(size.x), int(size.y)};
    SDL_Rect area{};
    SDL_GetDisplayBounds(display, &area);
    const bool isBack = size == std::exchange(formerSize, Size()) && SDL_HasIntersection(&place, &area);
    SDL_SetWindowSize(window, place.w, place.h);
    SDL_SetWindowPosition(window, middle, middle);
    if (isBack) MoveTo(corner);  // some window managers ignore a move from where a full screen was
  }

  void SetFullScreen(bool fullScreen) {
    if (fullScreen) {
      formerSize = Size();
      formerCorner = Corner();
      wasMaximized = IsMaximized();
      // On X without a window manager it would keep its size.
      SDL_Rect display;
      if (SDL_GetCurrentVideoDriver() == std::string_view("x11") && !wasMaximized &&
          SDL_GetDisplayBounds(SDL_GetWindowDisplayIndex(window), &display) == 0) {
        SDL_SetWindowSize(window, display.w, display.h);
        SDL_SetWindowPosition(window, display.x, display.y);
      }
    }
    SDL_SetWindowFullscreen(window, fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    if (!fullScreen) wasMaximized ? SDL_MaximizeWindow(window) : Resize(formerSize);
  }

  Vector2 Size() const {
    int width = 0, height = 0;
    SDL_GetWindowSize(window, &width, &height);
    return {float(width), float(height)};
  }
  // Of the frame around it; a full screen has none.
  SDL_Point Corner() const {
    int left = 0, top = 0, side = 0, bar = 0;
    SDL_GetWindowPosition(window, &left, &top);
    SDL_GetWindowBordersSize(window, &bar, &side, nullptr, nullptr);
    return {left - side, top - bar};
  }
  void MoveTo(SDL_Point corner) const {
    int side = 0, bar = 0;
    SDL_GetWindowBordersSize(window, &bar, &side, nullptr, nullptr);
    SDL_SetWindowPosition(window, corner.x + side, corner.y + bar);
  }

  // Null, with a warning, where there is no such thing.
  static std::unique_ptr<Window> Open(Kind kind, Vector2 size, const std::string& title) {
    if (kind == Kind::OffScreen)
      SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    const bool hasVideo = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // a click that brings the window forward counts
    if (hasVideo) {
      auto opened = std::make_unique<Window>();
      SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
      SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
      SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
      if (kind == Kind::Window) size = FitOnDisplay(size, 0);
      opened->window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                        int(size.x), int(size.y), SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);
      if (opened->window) opened->context = SDL_GL_CreateContext(opened->window);
      if (opened->context) return opened;
    }
    Log::Warning(std::string("nothing to draw on: ") + SDL_GetError());
    return nullptr;
  }
};

// Ids and memory, as far as the driver tells them.
static void AskDriver(GraphicsDevice& facts) {
  const char* driver = SDL_GetCurrentVideoDriver();
  if (!driver || std::string_view(driver) != "x11") return;
  using Query = int (*)(int, unsigned*);
  const auto query = reinterpret_cast<Query>(SDL_GL_GetProcAddress("glXQueryCurrentRendererIntegerMESA"));
  if (!query) return;
  const auto ask = [&](int what, int& answer) {
    constexpr unsigned unknown = ~0u;
    unsigned value = 0;
    if (query(what, &value) && value != unknown) answer = static_cast<int>(value);
  };
  constexpr int vendor = 0x8183, device = 0x8184, megabytes = 0x8187;  // of GLX_MESA_query_renderer
  ask(vendor, facts.vendorId);
  ask(device, facts.id);
  ask(megabytes, facts.memory);
}

static void DescribeDevice(GraphicsDevice& device) {
  const auto text = [](unsigned what) {
    const auto* found = reinterpret_cast<const char*>(glGetString(what));
    return std::string(found ? found : "");
  };
  device = {};
  device.name = text(GL_RENDERER);
  device.vendor = text(GL_VENDOR);
  device.etc2 = epoxy_gl_version() >= 43 || epoxy_has_gl_extension("GL_ARB_ES3_compatibility");
  device.astc = epoxy_has_gl_extension("GL_KHR_texture_compression_astc_ldr");
  device.hdrTargets = true;
  AskDriver(device);
}

Screen::Screen(Kind kind, int width, int height, const std::string& title)
    : kind_(kind),
      width_(width),
      height_(height),
      windowSize_(Size()),
      former_(std::exchange(current, this)) {
  while (kind_ != Kind::None && !(window_ = Window::Open(kind_, windowSize_, title)))
    kind_ = kind_ == Kind::Window ? Kind::OffScreen : Kind::None;
  if (window_) {
    static uint32_t contexts = 0;
    GraphicsMemory::context_ = window_->number = ++contexts;
    DescribeDevice(Device::Current().graphics);
    if (kind_ == Kind::Window) {
      SDL_GL_SetSwapInterval(1);
      windowSize_ = window_->Size();
    }
    Resize(int(windowSize_.x), int(windowSize_.y));
  }
  if (!App::IsRunning()) return;
  App::Current().At(App::Phase::Input).AddFirst(Bind<&Screen::Receive>(this));
  App::Current().At(App::Phase::Draw).Add(Bind<&Screen::Draw>(this));
}

Screen::~Screen() {
  current = former_;
  if (!window_) return;
  window_ = nullptr;
  GraphicsMemory::context_ = 0;
  Device::Current().graphics = {};
  if (!current || !current->window_) return;
  SDL_GL_MakeCurrent(current->window_->window, current->window_->context);
  GraphicsMemory::context_ = current->window_->number;
  DescribeDevice(Device::Current().graphics);
}

Screen& Screen::Current() {
  if (!current) new Screen(Kind::None, 720, 1280);  // stays, below the ones that are opened
  return *current;
}

RenderTexture* Screen::Target() const {
  return window_ ? window_->picture.Get() : nullptr;
}

void Screen::Resize(int width, int height) {
  width_ = width;
  height_ = height;
  if (window_) {
    window_->picture = MakeAsset<RenderTexture>(width, height, RenderTexture::Format::Rgba8, 24);
    SetQuality(quality_);
  }
  SizeChanged.Raise();
}

void Screen::SetSize(int width, int height) {
  if (width != width_ || height != height_) Resize(std::max(width, 1), std::max(height, 1));
}

void Screen::SetMaxAspect(float aspect) {
  maxAspect_ = aspect;
  FillWindow();
}

void Screen::FillWindow() {
  Vector2 size = windowSize_;
  if (maxAspect_ > 0 && isLandscape_) size.y = std::min(size.y, std::round(size.x * maxAspect_));
  if (maxAspect_ > 0 && !isLandscape_) size.x = std::min(size.x, std::round(size.y * maxAspect_));
  SetSize(int(size.x), int(size.y));
}

void Screen::ResizeWindow(Vector2 size) {
  windowSize_ = size;
  if (kind_ != Kind::Window) return;
  window_->Resize(size);
  windowSize_ = window_->Size();  // the window manager has the last word
}

void Screen::SetLandscape(bool landscape) {
  if (landscape == std::exchange(isLandscape_, landscape)) return;
  if (isFullScreen_) return FillWindow();
  const Vector2 turned{windowSize_.y, windowSize_.x};
  TurnWindow();
  windowSize_ == turned ? SetSize(height_, width_) : FillWindow();
}

void Screen::TurnWindow() {
  const Vector2 before = windowSize_;
  ResizeWindow(before == sizeAfterTurn_ ? sizeBeforeTurn_ : Vector2{before.y, before.x});
  sizeBeforeTurn_ = before;
  sizeAfterTurn_ = windowSize_;
}

void Screen::SetFullScreen(bool fullScreen) {
  if (fullScreen == std::exchange(isFullScreen_, fullScreen) || kind_ != Kind::Window) return;
  window_->SetFullScreen(fullScreen);
  windowSize_ = window_->Size();
  if (fullScreen)
    wasLandscape_ = isLandscape_;
  else if (isLandscape_ != wasLandscape_)
    TurnWindow();
  FillWindow();
}

Rect Screen::AreaInWindow() const {
  const float scale = std::min(windowSize_.x / float(width_), windowSize_.y / float(height_));
  const Vector2 size{std::round(float(width_) * scale), std::round(float(height_) * scale)};
  return {std::floor((windowSize_.x - size.x) / 2), std::floor((windowSize_.y - size.y) / 2), size.x, size.y};
}

Vector2 Screen::DisplaySize() const {
  SDL_DisplayMode mode;
  if (kind_ != Kind::Window || SDL_GetDesktopDisplayMode(SDL_GetWindowDisplayIndex(window_->window), &mode))
    return windowSize_;
  return {float(mode.w), float(mode.h)};
}

float Screen::DotsPerInch() const {
  float dots = 0;
  constexpr float usual = 96;
  if (kind_ != Kind::Window ||
      SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(window_->window), &dots, nullptr, nullptr) || dots <= 0)
    return usual;
  return dots;
}

void Screen::SetMaySleep(bool may) {
  maySleep_ = may;
  if (kind_ == Kind::Window) (may ? SDL_EnableScreenSaver : SDL_DisableScreenSaver)();
}

void Screen::SetQuality(int level) {
  quality_ = std::clamp(level, 0, 2);
  // Smooth edges cost little on a graphics card, but most of the time where the processor draws.
  const bool hasCard = !Device::Current().graphics.name.starts_with("llvmpipe");
  if (window_) window_->picture->SetSamples(quality_ > 0 && hasCard ? 4 : 1);
}

void Screen::Receive() {
  if (!window_) return;
  App& app = App::Current();
  for (SDL_Event event; SDL_PollEvent(&event);) {
    if (event.type == SDL_QUIT) app.Quit();
    if (event.type == SDL_WINDOWEVENT) switch (event.window.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED:
          if (kind_ != Kind::Window || window_->Size() == windowSize_) break;
          windowSize_ = window_->Size();
          FillWindow();
          break;
        case SDL_WINDOWEVENT_FOCUS_GAINED:
          app.FocusChanged.Raise(true);
          break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
          app.FocusChanged.Raise(false);
          break;
        case SDL_WINDOWEVENT_MINIMIZED:
          app.PauseChanged.Raise(true);
          break;
        case SDL_WINDOWEVENT_RESTORED:
          app.PauseChanged.Raise(false);
          break;
      }
    Received.Raise(event);
  }
}

void Screen::Draw() {
  if (current != this) return;
  const bool isMinimized =
      kind_ == Kind::Window && SDL_GetWindowFlags(window_->window) & SDL_WINDOW_MINIMIZED;
  const bool draws = drawsFrames_ && !isMinimized;
  // Off-screen nothing else waits for the last frame, and the driver would keep memory for several.
  if (draws && kind_ == Kind::OffScreen) glFinish();
  DrawFrame(draws ? Target() : nullptr);
  if (draws) Show();
}

void Screen::Show() {
  if (!window_) return;
  if (kind_ != Kind::Window) {
    glFlush();
    return;
  }
  CopyPictureTo(0);
  SDL_GL_SwapWindow(window_->window);
}

void Screen::CopyPictureTo(unsigned framebuffer) const {
  window_->picture->DrawHere(true);  // binds it for reading, too
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer);
  glDisable(GL_SCISSOR_TEST);
  const Rect area = AreaInWindow();
  if (area.Size() != windowSize_) {
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
  }
  glBlitFramebuffer(0, 0, width_, height_, int(area.x), int(area.y), int(area.x + area.width),
                    int(area.Top()), GL_COLOR_BUFFER_BIT, area.Size() == Size() ? GL_NEAREST : GL_LINEAR);
}

Picture Screen::Screenshot() const {
  if (!window_ || windowSize_ == Size()) return LastFrame();
  const auto copy =
      MakeAsset<RenderTexture>(int(windowSize_.x), int(windowSize_.y), RenderTexture::Format::Rgba8, 0);
  copy->DrawHere(true);
  int framebuffer = 0;
  glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &framebuffer);
  CopyPictureTo(framebuffer);
  return copy->Pixels();
}

Picture Screen::LastFrame() const {
  if (window_) return window_->picture->Pixels();
  return {width_, height_, std::vector<uint8_t>(size_t(width_) * height_ * 4)};
}

}  // namespace engine
