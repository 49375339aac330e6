#pragma once

#include <map>

#include "engine/core/Math.h"
#include "engine/core/Object.h"

namespace engine {
class Material;
class MeshRenderer;
class Transform;
}  // namespace engine

// The plate that is drawn under the city's roads. It has a square around each corner of a marked tile. Which
// of the four tiles at that corner are marked, its mask, picks the square's picture from an atlas of 4 by 4.
class LC_Scene_MainCityPlane {
 public:
  // Only the first call acts.
  void Init(engine::Material* material, engine::Transform* parent);

  void ClearCellData() { m_kCellData.clear(); }
  // State 0 takes the marks away. Tiles outside 0 to 998 are passed over.
  void SetCellData(const engine::Rect& footprint, int32_t state);
  // Shows the marks.
  void UpdateMesh();

  // The anchors 0 to 3 are the corners of the mask's picture, clockwise from the lower left.
  static engine::Vector2 GetUvFromNum(int32_t mask, int32_t anchor);

 private:
  static int32_t SetKey(int32_t x, int32_t z) { return x * 1000 + z; }
  static int32_t GetX(int32_t key) { return key / 1000; }
  static int32_t GetZ(int32_t key) { return key % 1000; }

  void UpdatePlaneDate();
  void AddPlaneAround(int32_t x, int32_t z);
  void AddPlaneItem(int32_t x, int32_t z, int32_t value) { m_kPlaneData[SetKey(x, z)] += value; }

  std::map<int32_t, int32_t> m_kCellData;   // states, by tile
  std::map<int32_t, int32_t> m_kPlaneData;  // masks, by corner
  engine::Ref<engine::MeshRenderer> m_kRenderer;
};
