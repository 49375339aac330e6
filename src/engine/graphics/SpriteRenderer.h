#pragma once

#include "engine/graphics/PaintedRenderer.h"
#include "engine/graphics/Sprite.h"

namespace engine {

// Shows a sprite in the world, facing back along its object's forward axis.
class SpriteRenderer : public PaintedRenderer {
 public:
  // Sliced keeps the sprite's borders and stretches the rest; tiled repeats it.
  enum class Mode { Simple, Sliced, Tiled };

  Sprite* GetSprite() const { return sprite_; }
  void SetSprite(Sprite* sprite) { sprite_ = sprite; }
  const Color& GetColor() const { return color_; }
  void SetColor(const Color& color) { color_ = color; }
  bool FlipX() const { return flipX_; }
  void SetFlipX(bool flip) { flipX_ = flip; }
  bool FlipY() const { return flipY_; }
  Mode GetMode() const { return mode_; }
  void SetMode(Mode mode) { mode_ = mode; }
  // In units; a simple sprite has the size of its picture.
  Vector2 Size() const;
  void SetSize(Vector2 size) { size_ = size; }

  Bounds LocalBounds() const override;
  void Paint(Painter& painter, const Camera& camera) override;

 private:
  friend void Describe(Class<SpriteRenderer>& type);

  Rect Area() const;  // around the pivot, before it is flipped

  Held<Sprite> sprite_;
  Color color_ = Color::White();
  bool flipX_ = false, flipY_ = false;
  Mode mode_ = Mode::Simple;
  Vector2 size_{1, 1};
};

}  // namespace engine
