/*
 * Reduces a mesh once to roughly a wanted number of triangles, so that the coarse mesh can be
 * rebuilt cheaply for each pose. The constructor gathers the faces, lets Reduce pick the corners
 * that stay, and gives each coarse triangle the sub-mesh and colours of the full face most like
 * it. What stays are indices into the full mesh's vertices, so Apply only has to look up the
 * positions it is given.
 */
#include "engine/models/Simplification.h"

#include <meshoptimizer.h>

#include <array>

namespace engine {
namespace {

struct Face {
  int subMesh;
  std::array<int, 3> corners;
  Vector3 center, normal;
};

Face MakeFace(const Mesh& mesh, int subMesh, const int* corners) {
  const Vector3 a = mesh.Positions()[corners[0]], b = mesh.Positions()[corners[1]],
                c = mesh.Positions()[corners[2]];
  return {subMesh, {corners[0], corners[1], corners[2]}, (a + b + c) / 3, Cross(b - a, c - a).Normalized()};
}

// Three vertices of the mesh for each triangle that is left.
std::vector<int> Reduce(const std::vector<Vector3>& positions, std::vector<unsigned> indices,
                        size_t triangles) {
  // meshoptimizer removes nothing along hard edges, so vertices on one spot are welded first.
  std::vector<unsigned> weldedAt(positions.size());
  const size_t count = meshopt_generateVertexRemap(weldedAt.data(), nullptr, positions.size(),
                                                   positions.data(), positions.size(), sizeof(Vector3));
  std::vector<Vector3> welded(count);
  std::vector<int> sources(count);
  // The last vertex on a spot stands for it: positions P, Q, P give weldedAt 0, 1, 0 and sources
  // 2, 1.
  for (size_t i = 0; i < positions.size(); ++i) {
    welded[weldedAt[i]] = positions[i];
    sources[weldedAt[i]] = static_cast<int>(i);
  }
  for (unsigned& index : indices) index = weldedAt[index];

  constexpr float anyError = 1;
  std::vector<unsigned> left(indices.size());
  const size_t wanted = std::min(triangles * 3, indices.size());
  size_t length = meshopt_simplify(left.data(), indices.data(), indices.size(), &welded[0].x, count,
                                   sizeof(Vector3), wanted, anyError, 0, nullptr);
  // For 100 triangles, more than 600 indices left lead to the sloppy variant, which ignores how
  // triangles are connected.
  if (length > 2 * wanted)  // parts that touch each other got in the way
    length = meshopt_simplifySloppy(left.data(), indices.data(), indices.size(), &welded[0].x, count,
                                    sizeof(Vector3), wanted, anyError, nullptr);
  std::vector<int> corners;
  for (size_t i = 0; i < length; ++i) corners.push_back(sources[left[i]]);
  return corners;
}

// The face of the full mesh whose look a coarse face takes: a near one that is turned the same way.
const Face& MostAlike(const std::vector<Face>& faces, const Face& coarse) {
  // The factor runs from 1 for equal normals to 3 for opposite ones: a face turned away at
  // distance 1 scores 3 and loses to one turned alike at distance 1.5, which scores 2.25.
  return *std::ranges::min_element(faces, {}, [&](const Face& face) {
    return (face.center - coarse.center).LengthSquared() * (2 - Dot(face.normal, coarse.normal));
  });
}

}  // namespace

Simplification::Simplification(const Mesh& mesh, size_t triangles) : subMeshes_(mesh.SubMeshCount()) {
  std::vector<Face> faces;
  std::vector<unsigned> indices;
  for (int subMesh = 0; subMesh < mesh.SubMeshCount(); ++subMesh) {
    const std::vector<int>& corners = mesh.Triangles(subMesh);
    for (size_t i = 0; i < corners.size(); i += 3) faces.push_back(MakeFace(mesh, subMesh, &corners[i]));
    indices.insert(indices.end(), corners.begin(), corners.end());
  }
  // MostAlike needs at least one face. The sub-mesh count is already set by now, so Apply still
  // reproduces it.
  if (faces.empty()) return;

  const std::vector<int> corners = Reduce(mesh.Positions(), std::move(indices), triangles);
  for (size_t i = 0; i < corners.size(); i += 3) {
    // The 0 is not read: the sub-mesh comes from the face that is found.
    const Face& like = MostAlike(faces, MakeFace(mesh, 0, &corners[i]));
    // One colour for the whole face: between the corners' own texture points there may lie anything.
    const auto middle = [&](const auto& values) {
      // First a and b count half each, then two thirds of that plus a third of c weighs all three
      // equally.
      const auto [a, b, c] = like.corners;
      return Lerp(Lerp(values[a], values[b], 0.5f), values[c], 1 / 3.0f);
    };
    // Triangles share no vertices, which is what makes the recomputed normals flat.
    for (size_t k = 0; k < 3; ++k) {
      subMeshes_[like.subMesh].push_back(static_cast<int>(sources_.size()));
      sources_.push_back(corners[i + k]);
      if (!mesh.TexturePoints().empty()) texturePoints_.push_back(middle(mesh.TexturePoints()));
      if (!mesh.Colors().empty()) colors_.push_back(middle(mesh.Colors()));
    }
  }
}

// The positions must be in the vertex order of the mesh that the constructor got.
Held<Mesh> Simplification::Apply(std::span<const Vector3> positions) const {
  std::vector<Vector3> kept;
  for (const int source : sources_) kept.push_back(positions[source]);
  const Held<Mesh> mesh = MakeAsset<Mesh>();
  mesh->SetPositions(std::move(kept));
  mesh->SetTexturePoints(texturePoints_);
  mesh->SetColors(colors_);
  mesh->SetSubMeshCount(static_cast<int>(subMeshes_.size()));
  for (int i = 0; i < mesh->SubMeshCount(); ++i) mesh->SetTriangles(subMeshes_[i], i);
  mesh->RecomputeNormals();
  return mesh;
}

}  // namespace engine
