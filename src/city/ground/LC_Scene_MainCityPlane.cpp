/*
 * Turns marked tiles into one mesh of textured squares. SetCellData just edits the marks;
 * UpdateMesh then works out the masks from all marks and rebuilds the whole mesh, so many edits
 * can share one rebuild. Marks may be set before Init, but UpdateMesh draws nothing until Init has
 * made the renderer.
 */
#include "city/ground/LC_Scene_MainCityPlane.h"

#include "engine/graphics/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "util/UT_Helper.h"

using engine::Vector2;
using engine::Vector3;

namespace {

// The last tile is 998 and its far corner 999, so z stays below 1000 and a key still splits into x
// and z.
constexpr int32_t tileCount = 999;  // along each side; the keys of their far corners must fit, too
constexpr struct {
  int32_t x, z;
} anchors[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};

// The limit comes before the cast, as converting a float beyond the range of int32_t is undefined.
// NaN fails the comparison and gives 0.
int32_t Limited(float tile) {
  return tile > 0 ? int32_t(std::min(tile, float(tileCount))) : 0;
}

}  // namespace

void LC_Scene_MainCityPlane::Init(engine::Material* material, engine::Transform* parent) {
  if (m_kRenderer) return;
  engine::SceneObject& plate = engine::SceneObject::New("MainCityPlane", parent);
  plate.GetTransform().SetLocalPosition({-0.5f, 0, -0.5f});
  m_kRenderer = &plate.Add<engine::MeshRenderer>();
  m_kRenderer->SetSharedMaterial(material);
  m_kRenderer->SetCastsShadows(false);
  m_kRenderer->SetMesh(engine::Held<engine::Mesh>(new engine::Mesh));
}

void LC_Scene_MainCityPlane::SetCellData(const engine::Rect& footprint, int32_t state) {
  const float left = std::trunc(footprint.x), bottom = std::trunc(footprint.y);
  // The start is cut to a whole tile and the size rounded up: x 2.7 with width 1.5 covers columns
  // 2 and 3.
  for (int32_t x = Limited(left); x < Limited(left + std::ceil(footprint.width)); ++x) {
    for (int32_t z = Limited(bottom); z < Limited(bottom + std::ceil(footprint.height)); ++z) {
      // A tile that is already marked keeps its first state, as emplace does not overwrite.
      if (state == 0)
        m_kCellData.erase(SetKey(x, z));
      else
        m_kCellData.emplace(SetKey(x, z), state);
    }
  }
}

void LC_Scene_MainCityPlane::UpdatePlaneDate() {
  m_kPlaneData.clear();
  for (const auto& [key, state] : m_kCellData) AddPlaneAround(GetX(key), GetZ(key));
}

// Each tile adds a different bit to each of its four corners, so the sums act as bit sets. With
// tiles (5, 5) and (6, 5) marked, corner (6, 5) gets 2 from the first and 1 from the second: mask
// 3.
void LC_Scene_MainCityPlane::AddPlaneAround(int32_t x, int32_t z) {
  AddPlaneItem(x, z, 1);
  AddPlaneItem(x + 1, z, 2);
  AddPlaneItem(x, z + 1, 4);
  AddPlaneItem(x + 1, z + 1, 8);
}

Vector2 LC_Scene_MainCityPlane::GetUvFromNum(int32_t mask, int32_t anchor) {
  if (anchor < 0 || anchor > 3) return {};
  // Masks run down the atlas columns from the top left. Mask 6 is column 1, row 1 from the bottom,
  // so anchor 0 gives (0.25, 0.25) and anchor 2 (0.5, 0.5).
  const int32_t column = mask / 4, rowFromBottom = 3 - mask % 4;
  return {float(column + anchors[anchor].x) / 4, float(rowFromBottom + anchors[anchor].z) / 4};
}

void LC_Scene_MainCityPlane::UpdateMesh() {
  UpdatePlaneDate();
  if (!m_kRenderer) return;
  std::vector<Vector3> positions;
  std::vector<Vector2> texturePoints;
  std::vector<int> triangles;
  for (const auto& [key, mask] : m_kPlaneData) {
    // Must run before the square's points are added, as the current size is the index of its first
    // point.
    for (const int corner : {0, 1, 2, 0, 2, 3}) triangles.push_back(int(positions.size()) + corner);
    for (int32_t i = 0; i < 4; ++i) {
      positions.push_back(UT_Helper::TitleToCityPos(GetX(key) + anchors[i].x, GetZ(key) + anchors[i].z));
      texturePoints.push_back(GetUvFromNum(mask, i));
    }
  }
  engine::Mesh& mesh = *m_kRenderer->GetMesh();
  mesh.Clear();
  mesh.SetPositions(std::move(positions));
  mesh.SetNormals(std::vector(texturePoints.size(), Vector3::Up()));
  mesh.SetTexturePoints(std::move(texturePoints));
  mesh.SetTriangles(std::move(triangles));
}
