#pragma once

#include <span>
#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/Callback.h"
#include "engine/core/Math.h"
#include "engine/graphics/GraphicsMemory.h"

namespace engine {

// A shape made of triangles. Seen from the front, their corners run clockwise.
class Mesh : public Asset {
 public:
  const std::vector<Vector3>& Positions() const { return positions_; }
  void SetPositions(std::vector<Vector3> positions);  // the bounds follow
  // These have as many entries as there are positions, or none.
  const std::vector<Vector3>& Normals() const { return normals_; }
  void SetNormals(std::vector<Vector3> normals);
  const std::vector<Vector2>& TexturePoints() const { return texturePoints_; }
  void SetTexturePoints(std::vector<Vector2> points);
  const std::vector<Color>& Colors() const { return colors_; }
  void SetColors(std::vector<Color> colors);

  // Each sub-mesh is drawn with a material of its own.
  int SubMeshCount() const { return static_cast<int>(subMeshes_.size()); }
  void SetSubMeshCount(int count);
  // Three indices of positions for each triangle.
  const std::vector<int>& Triangles(int subMesh = 0) const;
  void SetTriangles(std::vector<int> indices, int subMesh = 0);

  const Bounds& GetBounds() const { return bounds_; }
  void SetBounds(const Bounds& bounds);
  void RecomputeBounds();
  void RecomputeNormals();
  void Clear();

  Held<Mesh> Copy() const;  // of its name, vertices and triangles

  // A version with few triangles and the same sub-meshes, to draw when it is small on the screen; or null.
  Mesh* Coarse() const { return coarse_; }
  void SetCoarse(Mesh* coarse) { coarse_ = coarse; }

  // All triangles in small groups with a box around each, so that a ray can skip most of them. They are valid
  // until the positions or triangles change.
  struct TriangleGroup {
    Bounds bounds;
    std::span<const int> corners;
  };
  const std::vector<TriangleGroup>& TriangleGroups() const;

  // Runs whenever it is about to be drawn, for vertices that are worked out only when they are seen.
  void SetBeforeDrawing(Callback<void()> callback) { beforeDrawing_ = std::move(callback); }
  // Tells that it will be written again and again.
  void MarkChanging() { isChanging_ = true; }

  // Rises with every change of the bounds.
  uint32_t BoundsVersion() const { return boundsVersion_; }
  // Rises with every change of its vertices or triangles.
  uint32_t Version() const { return version_; }

  // For the drawing classes. Prepare runs the callback before drawing; Draw needs the mesh bound.
  void Prepare() const { beforeDrawing_(); }
  void Bind() const;
  void Draw(int subMesh, int times = 1) const;

 private:
  friend void Describe(Class<Mesh>& type);

  struct SubMesh {
    std::vector<int> triangles;
    mutable size_t start = 0;  // in the buffer of all
    mutable int count = 0;
  };
  bool HasVerticesOf(const SubMesh& part) const;
  void Upload() const;

  std::vector<Vector3> positions_, normals_;
  std::vector<Vector2> texturePoints_;
  std::vector<Color> colors_;
  std::vector<SubMesh> subMeshes_ = std::vector<SubMesh>(1);
  Bounds bounds_;
  uint32_t version_ = 0, boundsVersion_ = 0;
  bool isChanging_ = false;
  Held<Mesh> coarse_;
  Callback<void()> beforeDrawing_;
  mutable std::vector<TriangleGroup> groups_;  // made when first asked for

  mutable uint32_t uploadedVersion_ = 0;
  mutable GraphicsMemory layout_{GraphicsMemory::Kind::VertexArray};
  mutable GraphicsMemory vertices_{GraphicsMemory::Kind::Buffer};
  mutable GraphicsMemory indices_{GraphicsMemory::Kind::Buffer};
};

}  // namespace engine
