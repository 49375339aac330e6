/*
 * Gives a texture a frame buffer to draw on, made only when first needed. Resize and a new sample
 * count just free that frame, and Make rebuilds everything when it finds none. With multisampling,
 * drawing goes to a second frame buffer, and Resolve averages it into the texture before anyone
 * reads or shows it. The flag needsResolve_ tells whether the texture lags behind.
 */
#include "engine/graphics/RenderTexture.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/core/Class.h"
#include "engine/graphics/Screen.h"

namespace engine {

static Ref<RenderTexture> active;

RenderTexture::RenderTexture(int width, int height, Format format, int depthBits)
    : Texture(WithoutPixels(), width, height), format_(format), depthBits_(depthBits) {}

void RenderTexture::Resize(int width, int height) {
  SetSize(width, height);
  // A missing frame is the sign for Make to build the storage again, at the new size.
  frame_.Free();
}

void RenderTexture::SetSamples(int samples) {
  // An unchanged count must not cost the pixels.
  if (samples_ == samples) return;
  samples_ = samples;
  frame_.Free();
}

RenderTexture* RenderTexture::Active() {
  return active;
}
void RenderTexture::SetActive(RenderTexture* target) {
  active = target;
}

// May be null, when no target is set and the screen has none.
static RenderTexture* ActiveOrScreen() {
  return active ? active.Get() : Screen::Current().Target();
}

void RenderTexture::Clear(const Color& color) {
  RenderTexture* target = ActiveOrScreen();
  if (!target || !GraphicsMemory::HasContext()) return;
  target->DrawHere();
  // Clearing obeys the scissor test and the depth mask, which an earlier pass may have left set.
  glDisable(GL_SCISSOR_TEST);
  glDepthMask(true);
  glClearColor(color.r, color.g, color.b, color.a);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

Picture RenderTexture::Read() {
  const RenderTexture* target = ActiveOrScreen();
  return target ? target->Pixels() : Picture();
}

Picture RenderTexture::Pixels() const {
  // Without a context the result has the right size and is all zero.
  Picture picture{Width(), Height(), std::vector<uint8_t>(size_t(Width()) * Height() * 4)};
  if (!GraphicsMemory::HasContext()) return picture;
  Make();
  Resolve();
  // Bound last, as Make and Resolve bind frames of their own. Multisampled pixels can't be read
  // directly, hence the second frame isn't used.
  glBindFramebuffer(GL_READ_FRAMEBUFFER, frame_.Name());
  glReadPixels(0, 0, Width(), Height(), GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
  return picture;
}

void RenderTexture::DrawHere(bool isOverlay) {
  Make();
  // An overlay goes straight onto the texture. Samples still waiting would later be averaged over
  // it, so they must go in first.
  if (isOverlay) Resolve();
  const bool sampled = samples_ > 1 && !isOverlay;
  needsResolve_ |= sampled;
  glBindFramebuffer(GL_FRAMEBUFFER, sampled ? sampledFrame_.Name() : frame_.Name());
}

void RenderTexture::CopyFrom(const RenderTexture& source, int x, int y) {
  source.Make();
  source.Resolve();
  DrawHere(true);
  // DrawHere binds its frame for reading as well, so the source has to follow it.
  glBindFramebuffer(GL_READ_FRAMEBUFFER, source.frame_.Name());
  glDisable(GL_SCISSOR_TEST);
  glBlitFramebuffer(x, y, x + Width(), y + Height(), 0, 0, Width(), Height(), GL_COLOR_BUFFER_BIT,
                    GL_NEAREST);
}

void RenderTexture::Update() const {
  // Once made and resolved, the texture only needs its bind, without asking OpenGL for its state.
  if (!frame_.Name() || needsResolve_) {
    // This may run in the middle of a pass, whose target and scissor test are restored.
    int target = 0;
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &target);
    const bool clips = glIsEnabled(GL_SCISSOR_TEST);
    Make();
    Resolve();
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<unsigned>(target));
    if (clips) glEnable(GL_SCISSOR_TEST);
  }
  glBindTexture(GL_TEXTURE_2D, memory_.Name());
}

void RenderTexture::Make() const {
  if (frame_.Name()) return;
  const unsigned color = format_ == Format::Hdr ? GL_RGBA16F : GL_RGBA8;
  const unsigned depth = depthBits_ > 16 ? GL_DEPTH_COMPONENT24 : GL_DEPTH_COMPONENT16;
  int most = 0;
  glGetIntegerv(GL_MAX_SAMPLES, &most);
  // More samples than the driver offers are an error: 8 with a limit of 4 become 4. Zero gives
  // plain storage, to match the texture.
  const int samples = samples_ > 1 ? std::min(samples_, most) : 0;
  glBindTexture(GL_TEXTURE_2D, memory_.Make());
  glTexImage2D(GL_TEXTURE_2D, 0, color, Width(), Height(), 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
  isSamplingChanged_ = true;
  glBindRenderbuffer(GL_RENDERBUFFER, depth_.Make());
  glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, depth, Width(), Height());
  glBindFramebuffer(GL_FRAMEBUFFER, frame_.Make());
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, memory_.Name(), 0);
  if (samples_ > 1) {
    glBindRenderbuffer(GL_RENDERBUFFER, sampledColor_.Make());
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, color, Width(), Height());
    glBindFramebuffer(GL_FRAMEBUFFER, sampledFrame_.Make());
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, sampledColor_.Name());
  }
  // This goes to the frame bound last: the multisampled one if there is one, otherwise the
  // texture's. So with multisampling the texture's own frame has no depth.
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth_.Name());
  glDisable(GL_SCISSOR_TEST);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT);
  // With multisampling only the second frame was cleared; the first Resolve brings that to the
  // texture.
  needsResolve_ = samples_ > 1;
}

void RenderTexture::Resolve() const {
  if (!needsResolve_) return;
  needsResolve_ = false;
  glBindFramebuffer(GL_READ_FRAMEBUFFER, sampledFrame_.Name());
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frame_.Name());
  glDisable(GL_SCISSOR_TEST);
  glBlitFramebuffer(0, 0, Width(), Height(), 0, 0, Width(), Height(), GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

// Sizes from scripts are clamped: 0 by 10000 becomes 1 by 8192.
void Describe(Class<RenderTexture>& type) {
  // The script that takes a new one holds it.
  type.Base<Texture>()
      .Scriptable()
      .Static<[](int width, int height) {
        return new RenderTexture(std::clamp(width, 1, Picture::largestSide),
                                 std::clamp(height, 1, Picture::largestSide));
      }>("New")
      .Property<&RenderTexture::Samples, &RenderTexture::SetSamples>();
}

}  // namespace engine
