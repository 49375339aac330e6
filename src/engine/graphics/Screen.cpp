#include "engine/graphics/Screen.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/graphics/FrameDrawing.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/platform/Device.h"
#include "engine/scene/App.h"

namespace engine {

static Screen* current = nullptr;

struct Screen::Window {
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
  uint32_t number = 0;  // of the context
  Held<RenderTexture> picture;

  ~Window() {
    picture = nullptr;
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }

  // Null, with a warning, where there is no such thing.
  static std::unique_ptr<Window> Open(Kind kind, int width, int height, const std::string& title) {
    if (kind == Kind::OffScreen)
      SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    const bool hasVideo = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    if (hasVideo) {
      auto opened = std::make_unique<Window>();
      SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
      SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
      SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
      opened->window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width,
                                        height, SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);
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
    : kind_(kind), width_(width), height_(height), former_(std::exchange(current, this)) {
  while (kind_ != Kind::None && !(window_ = Window::Open(kind_, width, height, title)))
    kind_ = kind_ == Kind::Window ? Kind::OffScreen : Kind::None;
  if (window_) {
    static uint32_t contexts = 0;
    GraphicsMemory::context_ = window_->number = ++contexts;
    DescribeDevice(Device::Current().graphics);
    if (kind_ == Kind::Window) SDL_GL_SetSwapInterval(1);
    Resize(width, height);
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
  if (!current) new Screen(Kind::None, 1136, 640);  // stays, below the ones that are opened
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

void Screen::SetSize(int width, int height, bool fullScreen) {
  isFullScreen_ = fullScreen;
  if (kind_ == Kind::Window) {
    SDL_SetWindowFullscreen(window_->window, fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    if (!fullScreen) SDL_SetWindowSize(window_->window, width, height);
    SDL_GL_GetDrawableSize(window_->window, &width, &height);
  }
  if (width != width_ || height != height_) Resize(width, height);
}

Vector2 Screen::DisplaySize() const {
  SDL_DisplayMode mode;
  if (kind_ != Kind::Window || SDL_GetDesktopDisplayMode(SDL_GetWindowDisplayIndex(window_->window), &mode))
    return Size();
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
          if (event.window.data1 != width_ || event.window.data2 != height_)
            Resize(event.window.data1, event.window.data2);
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
  if (!window_ || current != this) return;
  DrawFrame(*window_->picture);
  Show();
}

void Screen::Show() {
  if (!window_) return;
  if (kind_ != Kind::Window) {
    glFlush();
    return;
  }
  window_->picture->CopyToWindow();
  SDL_GL_SwapWindow(window_->window);
}

Picture Screen::LastFrame() const {
  if (window_) return window_->picture->Pixels();
  return {width_, height_, std::vector<uint8_t>(size_t(width_) * height_ * 4)};
}

}  // namespace engine
