#pragma once

#include "engine/graphics/Texture.h"

namespace engine {

// A texture that cameras draw on, with 16 bits of depth.
class RenderTexture : public Texture {
 public:
  enum class Format { Rgba8, Hdr };

  RenderTexture(int width, int height, Format format = Format::Rgba8);

  Format GetFormat() const { return format_; }

  // What Clear and Read work on; none is the screen.
  static RenderTexture* Active();
  static void SetActive(RenderTexture* target);

  static void Clear(const Color& color);
  static Picture Read();
  static Picture Read(int x, int y, int width, int height);

  Picture Pixels() const override;

 private:
  friend class Gpu;
  unsigned Upload() const override;

  Format format_;
  mutable GraphicsMemory frame_{GraphicsMemory::Kind::FrameBuffer};
  mutable GraphicsMemory depth_{GraphicsMemory::Kind::RenderBuffer};
};

}  // namespace engine
