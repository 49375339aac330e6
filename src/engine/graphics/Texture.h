#pragma once

#include "engine/core/Asset.h"
#include "engine/core/Math.h"
#include "engine/graphics/GraphicsMemory.h"
#include "engine/graphics/Picture.h"

namespace engine {

// Pixels that materials and sprites show. They stay in memory: they can be read at any time, and a new window
// shows them again.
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

  // What lies beyond its edges. It holds for every user of the texture.
  Wrap GetWrap() const { return wrap_; }
  void SetWrap(Wrap wrap);
  // Linear filtering, which is the default, or nearest-pixel.
  bool IsSmooth() const { return isSmooth_; }
  void SetSmooth(bool smooth);
  // For textures of the world, not of widgets.
  bool HasMipmaps() const { return hasMipmaps_; }
  void SetMipmaps(bool mipmaps);

  // Puts a picture at a place counted from the lower left corner; what would lie outside is left out.
  void SetPixels(const Picture& picture, int x = 0, int y = 0);
  virtual Picture Pixels() const { return picture_; }

  // For the drawing classes: binds it, up to date, for the shaders' use.
  void Bind(int unit) const;

 protected:
  struct WithoutPixels {};
  Texture(WithoutPixels, int width, int height) : width_(width), height_(height) {}
  void SetSize(int width, int height) { width_ = width, height_ = height; }

  // Brings it up to date in OpenGL; it is bound then.
  virtual void Update() const;

  mutable GraphicsMemory memory_{GraphicsMemory::Kind::Texture};
  mutable bool isSamplingChanged_ = true;

 private:
  friend void Describe(Class<Texture>& type);

  void Apply() const;

  int width_, height_;
  Wrap wrap_ = Wrap::Clamp;
  bool isSmooth_ = true;
  bool hasMipmaps_ = false;
  Picture picture_;
  mutable int firstChangedRow_ = 0, endOfChangedRows_ = 0;
};

}  // namespace engine
