/*
 * Merges the meshes of many renderers into one, in the space of the combiner's own object. Add and
 * Remove only change the list and switch the source's renderer; OnLateStep calls Apply when
 * something is out of date. Apply gives each distinct material a sub-mesh and notes the state of
 * each source, with which IsStale compares later. CombineMeshes then copies the vertices and
 * triangles.
 */
#include "engine/graphics/MeshCombiner.h"

#include <algorithm>

#include "engine/core/Class.h"
#include "engine/graphics/VertexLayout.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

template <class T>
T At(const std::vector<T>& list, size_t index, const T& otherwise) {
  return index < list.size() ? list[index] : otherwise;
}

// By the transpose of the inverse, so that it stays upright on a stretched surface.
Vector3 TransformNormal(const Matrix4& inverse, const Vector3& normal) {
  // On a surface stretched to twice its width, the inverse halves x: the normal (1, 1, 0) turns
  // into (0.5, 1, 0) before its length is made 1.
  const auto part = [&](int i) {
    return Dot({inverse.At(0, i), inverse.At(1, i), inverse.At(2, i)}, normal);
  };
  return Vector3(part(0), part(1), part(2)).Normalized();
}

}  // namespace

// The result is cleared only after all pieces are read, so it may be one of them. Each
// resultSubMesh must be 0 or more.
void CombineMeshes(std::span<const MeshPiece> pieces, Mesh& result) {
  // Growing the lists step by step would take longer than filling them.
  size_t mostVertices = 0;
  std::vector<size_t> cornerCounts(1);
  for (const MeshPiece& piece : pieces) {
    const size_t corners = piece.mesh->Triangles(piece.subMesh).size();
    // A piece copies no vertex twice and none that its triangles don't use, so the smaller number
    // is enough.
    mostVertices += std::min(corners, piece.mesh->Positions().size());
    cornerCounts.resize(std::max<size_t>(cornerCounts.size(), piece.resultSubMesh + 1));
    cornerCounts[piece.resultSubMesh] += corners;
  }
  std::vector<Vector3> positions, normals;
  std::vector<Vector2> uvs;
  std::vector<Color> colors;
  positions.reserve(mostVertices);
  normals.reserve(mostVertices);
  uvs.reserve(mostVertices);
  colors.reserve(mostVertices);

  std::vector<std::vector<int>> subMeshes(1);
  for (const MeshPiece& piece : pieces) {
    const Mesh& mesh = *piece.mesh;
    const std::vector<int>& corners = mesh.Triangles(piece.subMesh);
    // A piece with corners beyond its positions is left out whole. Negative corners are caught
    // too, as they become huge when unsigned.
    if (std::ranges::any_of(corners, [&](size_t corner) { return corner >= mesh.Positions().size(); }))
      continue;
    const Matrix4 inverse = piece.matrix.Inverse();
    subMeshes.resize(std::max<size_t>(subMeshes.size(), piece.resultSubMesh + 1));
    std::vector<int>& triangles = subMeshes[piece.resultSubMesh];
    triangles.reserve(cornerCounts[piece.resultSubMesh]);
    const size_t first = triangles.size();
    std::vector<int> copyOf(mesh.Positions().size(), -1);  // only the vertices of this sub-mesh are copied
    for (const int corner : corners) {
      // In the first piece, corners 5 6 7 7 6 8 become 0 1 2 2 1 3: six corners, but four copied
      // vertices.
      if (copyOf[corner] < 0) {
        copyOf[corner] = positions.size();
        positions.push_back(piece.matrix.Point(mesh.Positions()[corner]));
        normals.push_back(TransformNormal(inverse, At(mesh.Normals(), corner, Vector3::Up())));
        uvs.push_back(At(mesh.TexturePoints(), corner, Vector2()));
        colors.push_back(At(mesh.Colors(), corner, Color::White()));
      }
      triangles.push_back(copyOf[corner]);
    }
    // Mirroring turns the corners the other way round. Reversing a b c d e f to f e d c b a turns
    // each triangle back; their order changes too, which does no harm to the shape. Earlier pieces
    // before first stay as they are.
    if (IsMirrored(piece.matrix)) std::reverse(triangles.begin() + first, triangles.end());
  }

  result.Clear();
  // Positions and the sub-mesh count must come before the triangles, because SetTriangles checks
  // against both and throws.
  result.SetPositions(std::move(positions));
  result.SetNormals(std::move(normals));
  result.SetTexturePoints(std::move(uvs));
  result.SetColors(std::move(colors));
  result.SetSubMeshCount(subMeshes.size());
  for (size_t i = 0; i < subMeshes.size(); ++i) result.SetTriangles(std::move(subMeshes[i]), i);
}

bool MeshCombiner::Source::IsStale() const {
  // A destroyed renderer must be tested first, as the rest reads from it. Another mesh or changed
  // vertices aren't noticed here; they need a call of Apply.
  return !renderer || renderer->GetTransform().Version() != poseVersion ||
         renderer->Owner()->ActiveInHierarchy() != wasActive || renderer->SharedMaterials() != materials;
}

void MeshCombiner::Add(MeshRenderer& source) {
  if (std::ranges::any_of(sources_, [&](const Source& each) { return each.renderer == &source; })) return;
  sources_.push_back({&source});
  // Otherwise the source would be drawn twice, by itself and in the merged mesh.
  source.SetEnabled(false);
  isChanged_ = true;
}

void MeshCombiner::Remove(MeshRenderer& source) {
  if (!std::erase_if(sources_, [&](const Source& each) { return each.renderer == &source; })) return;
  source.SetEnabled(true);
  // A removed source is no longer in the list to be found stale, so the flag has to tell.
  isChanged_ = true;
}

void MeshCombiner::Clear() {
  // The list is emptied before any renderer is switched on, so the loop runs over a copy that
  // nothing else can change.
  for (const Source& source : std::exchange(sources_, {}))
    if (source.renderer) source.renderer->SetEnabled(true);
  mesh_->Clear();
}

void MeshCombiner::Apply() {
  std::erase_if(sources_, [](const Source& source) { return !source.renderer; });
  MeshRenderer& result = Get<MeshRenderer>() ? *Get<MeshRenderer>() : Owner()->Add<MeshRenderer>();
  const Matrix4 toResult = GetTransform().ToWorld().Inverse();
  std::vector<MeshPiece> pieces;
  std::vector<Held<Material>> materials;
  for (Source& source : sources_) {
    const MeshRenderer& renderer = *source.renderer;
    // From the source's space to the world, then into the combiner's: with the combiner at x = 10
    // and a source at x = 12, both unturned and unscaled, the piece moves by 2.
    const Matrix4 matrix = toResult * renderer.GetTransform().ToWorld();
    // Noted for hidden sources as well, or they would seem stale at every step.
    source.poseVersion = renderer.GetTransform().Version();
    source.wasActive = renderer.Owner()->ActiveInHierarchy();
    source.materials = renderer.SharedMaterials();
    // Whether the renderer itself is enabled can't be asked here, since Add has switched it off.
    if (!source.wasActive || !renderer.GetMesh()) continue;
    renderer.ForEachPart([&](const Material&, int subMesh) {
      const Held<Material>& material = renderer.SharedMaterials()[subMesh];
      // The material's place is also its sub-mesh: sources with wood and iron, and with iron
      // alone, give the sub-meshes 0, 1 and 1.
      const int index = std::find(materials.begin(), materials.end(), material) - materials.begin();
      if (index == std::ssize(materials)) materials.push_back(material);
      pieces.push_back({renderer.GetMesh(), subMesh, matrix, index});
    });
  }
  CombineMeshes(pieces, *mesh_);
  result.SetMesh(mesh_);
  result.SetSharedMaterials(std::move(materials));
  poseVersion_ = GetTransform().Version();
  isChanged_ = false;
}

void MeshCombiner::OnLateStep() {
  // When the combiner moves, sources that stay where they are need new places relative to it.
  if (isChanged_ || poseVersion_ != GetTransform().Version() ||
      std::ranges::any_of(sources_, &Source::IsStale))
    Apply();
}

void Describe(Class<MeshCombiner>& type) {
  type.Base<Behaviour>();
}

}  // namespace engine
