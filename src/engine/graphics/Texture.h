#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Math.h"
#include "engine/graphics/GraphicsMemory.h"
#include "engine/graphics/Picture.h"

namespace engine {

// Pixels that materials and sprites show.
class Texture : public Asset {
 public:
  enum class Wrap { Repeat, Clamp };

  explicit Texture(Picture picture);
  Texture(int width, int height);  // of clear pixels
  // One white pixel, for what is only coloured.
  static Texture* White();

  int Width() const { return width_; }
  int Height() const { return height_; }
  Vector2 Size() const { return {float(width_), float(height_)}; }

  // Beyond its edges; for all its users.
  Wrap GetWrap() const { return wrap_; }
  void SetWrap(Wrap wrap);
  // Neighbouring pixels blend into each other, as is usual, or stay squares.
  bool IsSmooth() const { return isSmooth_; }
  void SetSmooth(bool smooth);
  // Smaller copies for surfaces that are far away; for textures of the world, not of widgets.
  bool HasSmallCopies() const { return hasSmallCopies_; }
  void SetSmallCopies(bool small);

  // Puts a picture at a place counted from the lower left corner.
  void SetPixels(const Picture& picture, int x = 0, int y = 0);
  virtual Picture Pixels() const;

 private:
  friend class Gpu;
  friend class RenderTexture;

  // The name by which OpenGL knows it, or 0 without a context.
  virtual unsigned Upload() const;
  void ApplySettings() const;

  int width_, height_;
  Wrap wrap_ = Wrap::Clamp;
  bool isSmooth_ = true;
  bool hasSmallCopies_ = false;
  mutable bool settingsChanged_ = true;
  mutable Picture waiting_;  // until the first use with a context
  mutable GraphicsMemory memory_{GraphicsMemory::Kind::Texture};
};

}  // namespace engine
