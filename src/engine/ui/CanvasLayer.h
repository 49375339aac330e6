#pragma once

#include <vector>

#include "engine/graphics/Material.h"
#include "engine/graphics/Painter.h"

namespace engine {

class Graphic;

// The graphics that one canvas draws, put together into as few calls as their order allows. It is built anew
// only when one of them changed.
class CanvasLayer {
 public:
  // Graphics come in drawing order. Areas are in pixels of the canvas.
  void Begin(const Matrix4& toPixels, float scale);
  void Add(const Graphic& graphic, float alpha, const Rect* clip);
  void End();

  void Paint(Painter& painter, const Matrix4& toClip, Vector2 origin) const;

  size_t Count() const { return count_; }
  size_t CallCount() const { return calls_.size(); }

 private:
  struct Call {
    Ref<Texture> texture;
    Held<Material> material;
    bool isClipped = false;
    Rect clip;

    std::vector<uint32_t> indices;
    std::vector<Rect> areas;   // of its graphics
    std::vector<Rect> groups;  // each bounds sixteen of the areas
    bool Touches(const Rect& area) const;
    void Cover(const Rect& area);
  };
  Call& CallFor(const Graphic& graphic, const Rect* clip, const Rect& area);

  Matrix4 toPixels_;
  float scale_ = 1;
  size_t count_ = 0;
  std::vector<PaintVertex> vertices_;
  std::vector<Call> calls_;
  PaintBuffer buffer_;
};

}  // namespace engine
