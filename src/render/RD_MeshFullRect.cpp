/*
 * Builds a mesh of two nested rectangles around the origin, eight corners in all, and gives it to
 * the MeshRenderer that must be on the same object. Each call makes a new mesh.
 */
#include "render/RD_MeshFullRect.h"

#include "engine/core/Class.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/scene/SceneObject.h"

void RD_MeshFullRect::ResetMesh(float x, float y, float xEdge, float yEdge, float uvx, float uvy) {
  std::vector<engine::Vector3> positions;
  std::vector<engine::Vector2> uvs;
  const auto addCorners = [&](float right, float top, float u, float v) {
    // Clockwise from the top left, so the outer corners are 0 to 3 and the inner ones 4 to 7. With
    // x = 100 and xEdge = 10 they lie at ±50 and ±40.
    positions.insert(positions.end(), {{-right, top}, {right, top}, {right, -top}, {-right, -top}});
    uvs.insert(uvs.end(), {{u, 1 - v}, {1 - u, 1 - v}, {1 - u, v}, {u, v}});
  };
  addCorners(x / 2, y / 2, 0, 0);
  addCorners(x / 2 - xEdge, y / 2 - yEdge, uvx, uvy);

  const auto mesh = engine::MakeAsset<engine::Mesh>();
  mesh->SetPositions(std::move(positions));
  mesh->SetTexturePoints(std::move(uvs));
  mesh->SetTriangles({0, 1, 4, 1, 5, 4, 1, 2, 5, 2, 6, 5, 2, 3, 6, 3, 7, 6, 3, 0, 7, 0, 4, 7,  // the frame
                      4, 5, 6, 4, 6, 7});
  Get<engine::MeshRenderer>()->SetMesh(mesh);
}

void Describe(engine::Class<RD_MeshFullRect>& type) {
  type.Base<engine::Behaviour>().Method<&RD_MeshFullRect::ResetMesh>();
}
