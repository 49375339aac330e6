#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include "engine/core/Math.h"

namespace engine {

class Camera;
class Material;
class Texture;

struct PaintVertex {
  Vector3 position;
  Vector2 uv;
  uint32_t color = 0xFFFFFFFF;  // bytes: red, green, blue, opacity
};

uint32_t PaintColor(const Color& color);

// Triangles that are handed over once and painted in many frames.
class PaintBuffer {
 public:
  PaintBuffer();
  PaintBuffer(PaintBuffer&&) noexcept;
  PaintBuffer& operator=(PaintBuffer&&) noexcept;
  ~PaintBuffer();

  // Three indices for each triangle.
  void Set(std::span<const PaintVertex> vertices, std::span<const uint32_t> indices);
  size_t IndexCount() const;

 private:
  friend class Painter;
  struct Content;
  std::unique_ptr<Content> content_;
};

// Draws flat geometry onto the screen or a camera's target, in the order of the calls.
class Painter {
 public:
  // Of what is drawn on, in pixels.
  Vector2 Size() const { return size_; }

  // No texture is a white one, no material the usual look of widgets: texture times colour, blended by
  // opacity. The clip rectangle is in pixels from the lower left corner; null cuts nothing off.
  void Draw(const Matrix4& toClip, std::span<const PaintVertex> vertices, std::span<const uint32_t> indices,
            const Texture* texture = nullptr, const Material* material = nullptr,
            const Rect* clipInPixels = nullptr);
  // A part of a buffer, or all of it. Few calls with many triangles each are fast.
  void Draw(const Matrix4& toClip, const PaintBuffer& buffer, const Texture* texture = nullptr,
            const Material* material = nullptr, const Rect* clipInPixels = nullptr, size_t firstIndex = 0,
            size_t indexCount = SIZE_MAX);

 private:
  friend class FrameDrawing;
  Painter(Vector2 size, bool hasDepth) : size_(size), hasDepth_(hasDepth) {}

  Vector2 size_;
  bool hasDepth_;  // what lies behind solid things of the world is hidden
};

// Something drawn after the solid world: canvases, sprites, effects. All share one scale of sorting orders.
class Layered {
 public:
  Layered() = default;
  Layered(const Layered&) = delete;
  Layered& operator=(const Layered&) = delete;
  virtual ~Layered() { LeaveDrawing(); }

  // Higher ones are drawn later, on top.
  virtual int SortingOrder() const = 0;
  // How far it lies along the view. Of equal orders the farthest is drawn first; then who joined first.
  virtual float Depth(const Camera&) const { return 0; }
  // Called for each camera, and last with none, for what lies over the whole screen. Paints only where it
  // belongs.
  virtual void Paint(Painter& painter, const Camera* camera) = 0;

 protected:
  // Usually while the component is enabled.
  void JoinDrawing();
  void LeaveDrawing();

 private:
  bool isDrawn_ = false;
};

}  // namespace engine
