#pragma once

#include <cstdint>

namespace engine {

// Owns an OpenGL object. It ends with this handle or with the context, whichever goes first.
class GraphicsMemory {
 public:
  enum class Kind { Texture, Buffer, VertexArray, FrameBuffer, RenderBuffer, Program };

  explicit GraphicsMemory(Kind kind) : kind_(kind) {}
  GraphicsMemory(GraphicsMemory&& other) noexcept;
  GraphicsMemory& operator=(GraphicsMemory&& other) noexcept;
  ~GraphicsMemory() { Free(); }

  // Whether there is a context to draw with.
  static bool HasContext() { return context_ != 0; }

  // 0 when nothing was made yet, or when the context that held it is gone.
  unsigned Name() const { return context_ == madeIn_ ? name_ : 0; }
  unsigned Make();  // anew; needs a context
  void Free();

 private:
  friend class Screen;
  static inline uint32_t context_ = 0;  // counts contexts; 0 while there is none

  Kind kind_;
  unsigned name_ = 0;
  uint32_t madeIn_ = 0;
};

}  // namespace engine
