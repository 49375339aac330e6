#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "engine/core/Math.h"
#include "engine/graphics/GraphicsMemory.h"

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
  // Takes them, three indices for each triangle, and hands out the former ones, whose room can serve again.
  void Swap(std::vector<PaintVertex>& vertices, std::vector<uint32_t>& indices);
  size_t IndexCount() const { return indices_.size(); }

 private:
  friend class Painter;
  void Bind() const;

  std::vector<PaintVertex> vertices_;
  std::vector<uint32_t> indices_;
  mutable bool isChanged_ = false;
  mutable GraphicsMemory layout_{GraphicsMemory::Kind::VertexArray};
  mutable GraphicsMemory vertexMemory_{GraphicsMemory::Kind::Buffer};
  mutable GraphicsMemory indexMemory_{GraphicsMemory::Kind::Buffer};
};

// Draws flat geometry onto the screen or a camera's target, in the order of the calls.
class Painter {
 public:
  // For the drawing classes. With a camera's matrix, what lies behind opaque things is hidden.
  explicit Painter(Vector2 size, const Matrix4* cameraToClip = nullptr);
  Painter(const Painter&) = delete;
  Painter& operator=(const Painter&) = delete;
  ~Painter() { Finish(); }

  // Of what is drawn on, in pixels.
  Vector2 Size() const { return size_; }

  // No texture is the material's own or a white one, no material the usual look of widgets: texture times
  // colour, blended by opacity. The clip rectangle is in pixels from the lower left corner; null cuts nothing
  // off.
  void Draw(const Matrix4& toClip, std::span<const PaintVertex> vertices, std::span<const uint32_t> indices,
            const Texture* texture = nullptr, const Material* material = nullptr,
            const Rect* clipInPixels = nullptr);
  // A part of a buffer, or all of it. Few calls with many triangles each are fast.
  void Draw(const Matrix4& toClip, const PaintBuffer& buffer, const Texture* texture = nullptr,
            const Material* material = nullptr, const Rect* clipInPixels = nullptr, size_t firstIndex = 0,
            size_t indexCount = SIZE_MAX);
  // Room for quads in the world, seen by the camera: four corners each, in order around it. The caller fills
  // it before the next call.
  std::span<PaintVertex> AddQuads(size_t count, const Texture* texture, const Material* material);
  // Fills the whole viewport, for shaders that need no geometry.
  void Cover(const Material& material, const Texture* texture = nullptr, const Matrix4& toClip = {});

  // Draws what was kept back to go out together.
  void Finish();

 private:
  struct Look {
    Matrix4 toClip;
    const Texture* texture = nullptr;
    const Material* material = nullptr;
    std::optional<Rect> clip;
    bool operator==(const Look&) const = default;
  };
  void Continue(const Look& look);  // with this look, after what was kept back
  bool Use(const Look& look) const;

  Vector2 size_;
  std::optional<Matrix4> cameraToClip_;
  Look look_;  // of what is kept back
  std::vector<PaintVertex> vertices_;
  std::vector<uint32_t> indices_;
};

// Something besides renderers that is drawn after the opaque world, on their scale of sorting orders: a
// canvas.
class Layered {
 public:
  Layered() = default;
  Layered(const Layered&) = delete;
  Layered& operator=(const Layered&) = delete;
  virtual ~Layered() { LeaveDrawing(); }

  static const std::vector<Layered*>& All();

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
