#pragma once

#include "engine/graphics/Texture.h"

namespace engine {

// A texture that cameras draw on.
class RenderTexture : public Texture {
 public:
  enum class Format { Rgba8, Hdr };

  RenderTexture(int width, int height, Format format = Format::Rgba8, int depthBits = 16);

  // Clears it. Whoever shows it or draws on it goes on doing so.
  void Resize(int width, int height);
  // Multisampling: 1 is off, 4 smooths edges.
  int Samples() const { return samples_; }
  void SetSamples(int samples);

  // What Clear and Read work on; none is the screen.
  static RenderTexture* Active();
  static void SetActive(RenderTexture* target);
  static void Clear(const Color& color);
  static Picture Read();

  Picture Pixels() const override;

  // For the drawing classes: what is drawn from now on lands here. Widgets and screen effects need neither
  // depth nor multisampling.
  void DrawHere(bool isOverlay = false);
  // Fills it with the pixels of another one, from a lower left corner on.
  void CopyFrom(const RenderTexture& source, int x, int y);

 private:
  friend void Describe(Class<RenderTexture>& type);

  void Update() const override;
  void Make() const;
  void Resolve() const;  // averages the samples into the texture

  Format format_;
  int depthBits_;
  int samples_ = 1;
  mutable bool needsResolve_ = false;
  mutable GraphicsMemory frame_{GraphicsMemory::Kind::FrameBuffer};
  mutable GraphicsMemory depth_{GraphicsMemory::Kind::RenderBuffer};
  mutable GraphicsMemory sampledFrame_{GraphicsMemory::Kind::FrameBuffer};
  mutable GraphicsMemory sampledColor_{GraphicsMemory::Kind::RenderBuffer};
};

}  // namespace engine
