#pragma once

#include "engine/graphics/Texture.h"

namespace engine {

// A part of a texture that is shown as one picture.
class Sprite : public Asset {
 public:
  // The area is in pixels from the texture's lower left corner. Borders are left, bottom, right and top, in
  // pixels: what keeps its size when a sliced picture is stretched.
  Sprite(Texture* texture, const Rect& area, Vector2 pivot = {0.5f, 0.5f}, const Vector4& borders = {},
         float pixelsPerUnit = 100);
  explicit Sprite(Texture* texture);  // all of it

  Texture* GetTexture() const { return texture_; }
  const Rect& Area() const { return area_; }
  Vector2 Size() const { return area_.Size(); }
  Vector2 Pivot() const { return pivot_; }  // as a fraction of the size
  const Vector4& Borders() const { return borders_; }
  bool HasBorders() const { return borders_ != Vector4(); }
  float PixelsPerUnit() const { return pixelsPerUnit_; }

  // The area as a fraction of the texture.
  const Rect& TextureArea() const { return textureArea_; }

 private:
  friend void Describe(Class<Sprite>& type);

  Held<Texture> texture_;
  Rect area_, textureArea_;
  Vector2 pivot_;
  Vector4 borders_;
  float pixelsPerUnit_;
};

}  // namespace engine
