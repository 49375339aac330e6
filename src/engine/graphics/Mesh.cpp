/*
 * Holds a mesh's vertices and triangles in main memory and copies them to the graphics memory when
 * it is next bound. The setters only raise version_; Bind compares it with uploadedVersion_ and
 * calls Upload when they differ. Upload also works out where each sub-mesh starts in the common
 * index buffer, which Draw relies on, so Bind comes before Draw. Changes of positions or triangles
 * also empty groups_, which TriangleGroups fills again when asked.
 */
#include "engine/graphics/Mesh.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cstddef>
#include <stdexcept>

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/graphics/Painter.h"
#include "engine/graphics/VertexLayout.h"

namespace engine {
namespace {

struct Vertex {
  Vector3 position, normal;
  Vector2 texel;
  uint32_t color;
};

template <class T>
T At(const std::vector<T>& list, size_t index, const T& otherwise) {
  return index < list.size() ? list[index] : otherwise;
}

}  // namespace

void Mesh::SetPositions(std::vector<Vector3> positions) {
  positions_ = std::move(positions);
  // The groups have boxes made from the old positions.
  groups_.clear();
  ++version_;
  // This replaces bounds given by SetBounds, so bounds of one's own must be set after the
  // positions.
  RecomputeBounds();
}
void Mesh::SetNormals(std::vector<Vector3> normals) {
  normals_ = std::move(normals);
  ++version_;
}
void Mesh::SetTexturePoints(std::vector<Vector2> points) {
  texturePoints_ = std::move(points);
  ++version_;
}
void Mesh::SetColors(std::vector<Color> colors) {
  colors_ = std::move(colors);
  ++version_;
}

void Mesh::SetSubMeshCount(int count) {
  // Sub-meshes that remain keep their triangles, new ones are empty, and a negative count is taken
  // as 0.
  subMeshes_.resize(std::max(count, 0));
  groups_.clear();
  ++version_;
}

const std::vector<int>& Mesh::Triangles(int subMesh) const {
  // A number without a sub-mesh throws std::out_of_range; a negative one does too, as it turns
  // into a huge unsigned index.
  return subMeshes_.at(subMesh).triangles;
}

void Mesh::SetTriangles(std::vector<int> indices, int subMesh) {
  // Positions must be set before triangles. With 4 positions, {0, 1, 3} passes, while {0, 1, 4}
  // and {0, 1} throw. Nothing has been changed by then.
  const auto isVertex = [&](int index) { return index >= 0 && size_t(index) < positions_.size(); };
  if (indices.size() % 3 != 0 || !std::ranges::all_of(indices, isVertex))
    throw std::out_of_range("triangles of the mesh \"" + Name() + "\" have corners that it doesn't have");
  subMeshes_.at(subMesh).triangles = std::move(indices);
  groups_.clear();
  ++version_;
}

void Mesh::SetBounds(const Bounds& bounds) {
  bounds_ = bounds;
  ++boundsVersion_;
}

void Mesh::RecomputeBounds() {
  // Starting from the first position rather than zero keeps the origin out of the box of a mesh
  // that lies elsewhere. Without positions it is a point at the origin.
  Bounds bounds{positions_.empty() ? Vector3() : positions_.front(), {}};
  Vector3 low = bounds.center, high = low;
  for (const Vector3& each : positions_) {
    low = {std::min(low.x, each.x), std::min(low.y, each.y), std::min(low.z, each.z)};
    high = {std::max(high.x, each.x), std::max(high.y, each.y), std::max(high.z, each.z)};
  }
  SetBounds(Bounds::Around(low, high));
}

void Mesh::RecomputeNormals() {
  normals_.assign(positions_.size(), Vector3());
  for (const SubMesh& part : subMeshes_)
    for (size_t i = 0; i + 2 < part.triangles.size(); i += 3) {
      const int* corner = &part.triangles[i];
      // Positions may have been replaced by fewer, so such triangles are left out. Negative
      // corners needn't be checked, since SetTriangles refuses them.
      if (size_t(std::max({corner[0], corner[1], corner[2]})) >= positions_.size()) continue;
      // The length of the cross product is twice the triangle's area: with a right angle and short
      // sides of 1 it is 1, with sides of 2 it is 4.
      const Vector3 normal =
          Cross(positions_[corner[1]] - positions_[corner[0]], positions_[corner[2]] - positions_[corner[0]]);
      for (int k = 0; k < 3; ++k) normals_[corner[k]] += normal;  // larger triangles count for more
    }
  for (Vector3& normal : normals_) normal = normal.Normalized();
  ++version_;
}

void Mesh::Clear() {
  positions_.clear();
  normals_.clear();
  texturePoints_.clear();
  colors_.clear();
  // One empty sub-mesh remains, as in a new mesh, so SetTriangles works at once. The name, the
  // callback and the changing mark stay too.
  subMeshes_.assign(1, {});
  groups_.clear();
  coarse_ = nullptr;
  ++version_;
  RecomputeBounds();
}

// The coarse version, the callback and the changing mark aren't copied. Groups are left to be made
// anew, because their spans point into this mesh's own triangle lists.
Held<Mesh> Mesh::Copy() const {
  const Held<Mesh> copy = MakeAsset<Mesh>();
  copy->SetName(Name());
  copy->positions_ = positions_;
  copy->normals_ = normals_;
  copy->texturePoints_ = texturePoints_;
  copy->colors_ = colors_;
  copy->subMeshes_ = subMeshes_;
  copy->SetBounds(bounds_);
  return copy;
}

// Positions may have become fewer since the triangles were set.
bool Mesh::HasVerticesOf(const SubMesh& part) const {
  return std::ranges::all_of(part.triangles, [&](int index) { return size_t(index) < positions_.size(); });
}

const std::vector<Mesh::TriangleGroup>& Mesh::TriangleGroups() const {
  // 32 triangles to a group: a sub-mesh of 100 triangles has 300 corners and gives groups of 96,
  // 96, 96 and 12 corners.
  constexpr size_t groupCorners = 32 * 3;
  if (!groups_.empty()) return groups_;
  for (const SubMesh& part : subMeshes_) {
    // One corner beyond the positions leaves out the whole sub-mesh; its box would otherwise be
    // read from past the end.
    if (!HasVerticesOf(part)) continue;
    for (std::span<const int> rest = part.triangles; !rest.empty();) {
      const std::span<const int> corners = rest.first(std::min(groupCorners, rest.size()));
      Bounds bounds{positions_[corners[0]], {}};
      for (const int corner : corners) bounds.Include(positions_[corner]);
      // Rounding must not cut off an edge.
      bounds.extents += Vector3::One() * (1e-4f * (bounds.center.Length() + bounds.extents.Length()));
      groups_.push_back({bounds, corners});
      rest = rest.subspan(corners.size());
    }
  }
  return groups_;
}

void Mesh::Upload() const {
  std::vector<Vertex> vertices(positions_.size());
  // Vertices without a normal, texel or colour of their own get up, zero and white.
  for (size_t i = 0; i < vertices.size(); ++i)
    vertices[i] = {positions_[i], At(normals_, i, Vector3::Up()), At(texturePoints_, i, Vector2()),
                   PaintColor(At(colors_, i, Color::White()))};
  std::vector<int> indices;
  for (const SubMesh& part : subMeshes_) {
    // Counted in indices, not bytes: sub-meshes of 6 and 9 corners start at 0 and 6. One with
    // missing vertices gets the count 0, so Draw passes over it.
    part.start = indices.size();
    part.count = HasVerticesOf(part) ? static_cast<int>(part.triangles.size()) : 0;
    indices.insert(indices.end(), part.triangles.begin(), part.triangles.end());
  }

  const unsigned usage = isChanging_ ? GL_STREAM_DRAW : GL_STATIC_DRAW;
  const bool isNew = !layout_.Name();
  // The vertex array must be bound first, because it remembers the index buffer that is bound
  // after it. It remembers the attributes as well, so they are set only once.
  glBindVertexArray(isNew ? layout_.Make() : layout_.Name());
  glBindBuffer(GL_ARRAY_BUFFER, isNew ? vertices_.Make() : vertices_.Name());
  glBufferData(GL_ARRAY_BUFFER, vertices.size() * sizeof(Vertex), vertices.data(), usage);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, isNew ? indices_.Make() : indices_.Name());
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * sizeof(int), indices.data(), usage);
  if (isNew) {
    SetAttribute(Attribute::Position, sizeof(Vertex), offsetof(Vertex, position));
    SetAttribute(Attribute::Normal, sizeof(Vertex), offsetof(Vertex, normal));
    SetAttribute(Attribute::Texel, sizeof(Vertex), offsetof(Vertex, texel));
    SetAttribute(Attribute::Color, sizeof(Vertex), offsetof(Vertex, color));
  }
  uploadedVersion_ = version_;
}

void Mesh::Bind() const {
  // Both versions begin at 0, so a new mesh is recognised by its missing vertex array. Either way
  // the vertex array is bound afterwards.
  if (uploadedVersion_ != version_ || !layout_.Name())
    Upload();
  else
    glBindVertexArray(layout_.Name());
}

void Mesh::Draw(int subMesh, int times) const {
  const SubMesh& part = subMeshes_[subMesh];
  // OpenGL wants the start in bytes: with 4-byte indices, a start of 6 becomes 24.
  const void* start = reinterpret_cast<const void*>(part.start * sizeof(int));
  if (part.count) glDrawElementsInstanced(GL_TRIANGLES, part.count, GL_UNSIGNED_INT, start, times);
}

void Describe(Class<Mesh>& type) {
  // The script that takes a new one holds it.
  type.Static<[] { return new Mesh; }>("New")
      .Property<&Mesh::Name, &Mesh::SetName>()
      .Property<&Mesh::Positions, &Mesh::SetPositions>()
      .Property<&Mesh::Normals, &Mesh::SetNormals>()
      .Property<&Mesh::TexturePoints, &Mesh::SetTexturePoints>()
      .Property<&Mesh::Colors, &Mesh::SetColors>()
      .Property<&Mesh::SubMeshCount, &Mesh::SetSubMeshCount>()
      .Method<&Mesh::Triangles>()
      .Method<&Mesh::SetTriangles>()
      .Property<&Mesh::GetBounds, &Mesh::SetBounds>("Bounds")
      .Method<&Mesh::RecomputeBounds>()
      .Method<&Mesh::RecomputeNormals>()
      .Method<&Mesh::Clear>()
      .Method<&Mesh::MarkChanging>();
}

}  // namespace engine
