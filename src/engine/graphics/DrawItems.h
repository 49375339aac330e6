#pragma once

#include <span>
#include <vector>

#include "engine/graphics/Frustum.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"

namespace engine {

class Camera;

// A sub-mesh with its material at one place. Mesh renderers and one-frame meshes both become such items, for
// the view and for the shadow map. An item is valid only while the frame is being drawn.
struct DrawItem {
  const Shader* shader;
  const Material* material;  // null: the shader's defaults
  const Mesh* mesh;
  int subMesh;
  const Matrix4* toWorld;
  Bounds bounds;  // in the world
  int sortingOrder;
  int64_t serial;  // breaks ties in sorting
  bool receivesShadows;
  bool isMirrored;
};

// What a camera shows within its frustum. The renderers among it count as seen.
std::vector<DrawItem> CollectSeen(const Camera& camera, const Frustum& frustum);
// What casts shadows in that camera's picture within a light's frustum, with the shaders for a shadow map.
std::vector<DrawItem> CollectCasters(const Camera& camera, const Frustum& frustum);

// By render queue, and within a queue so that equal items become neighbours.
void SortForBatching(std::vector<const DrawItem*>& items);
// In their order; equal neighbours go in one call. Those that receive shadows take so many samples of the
// shadow map.
void DrawItems(std::span<const DrawItem* const> items, const Matrix4& toClip, int shadowSamples = 0);

}  // namespace engine
