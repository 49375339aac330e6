/*
 * Makes and deletes OpenGL objects, with the call chosen by the handle's kind. A handle remembers
 * the number of the context its object was made in, so once that context is gone Name gives 0 and
 * Free deletes nothing. Callers such as Lighting::Bind rely on this: they keep a static handle and
 * call Make whenever Name is 0.
 */
#include "engine/graphics/GraphicsMemory.h"

#include <epoxy/gl.h>

#include <utility>

namespace engine {

// The source is left with 0, so its destructor deletes nothing.
GraphicsMemory::GraphicsMemory(GraphicsMemory&& other) noexcept
    : kind_(other.kind_), name_(std::exchange(other.name_, 0)), madeIn_(other.madeIn_) {}

// The old object moves into the source and is freed with it.
GraphicsMemory& GraphicsMemory::operator=(GraphicsMemory&& other) noexcept {
  std::swap(kind_, other.kind_);
  std::swap(name_, other.name_);
  std::swap(madeIn_, other.madeIn_);
  return *this;
}

unsigned GraphicsMemory::Make() {
  // Must come before madeIn_ changes, or a name from a lost context would pass for one of the
  // current context and be deleted there.
  Free();
  madeIn_ = context_;
  switch (kind_) {
    case Kind::Texture:
      glGenTextures(1, &name_);
      break;
    case Kind::Buffer:
      glGenBuffers(1, &name_);
      break;
    case Kind::VertexArray:
      glGenVertexArrays(1, &name_);
      break;
    case Kind::FrameBuffer:
      glGenFramebuffers(1, &name_);
      break;
    case Kind::RenderBuffer:
      glGenRenderbuffers(1, &name_);
      break;
    case Kind::Program:
      name_ = glCreateProgram();
      break;
  }
  return name_;
}

void GraphicsMemory::Free() {
  const unsigned name = Name();
  name_ = 0;
  if (!name) return;
  switch (kind_) {
    case Kind::Texture:
      glDeleteTextures(1, &name);
      break;
    case Kind::Buffer:
      glDeleteBuffers(1, &name);
      break;
    case Kind::VertexArray:
      glDeleteVertexArrays(1, &name);
      break;
    case Kind::FrameBuffer:
      glDeleteFramebuffers(1, &name);
      break;
    case Kind::RenderBuffer:
      glDeleteRenderbuffers(1, &name);
      break;
    case Kind::Program:
      glDeleteProgram(name);
      break;
  }
}

}  // namespace engine
