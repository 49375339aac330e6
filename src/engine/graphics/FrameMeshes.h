#pragma once

#include <functional>
#include <span>

#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"

namespace engine {

class Camera;

// Everything about drawing a mesh but its place. Without a mesh or a material it draws nothing.
struct MeshLook {
  Held<Mesh> mesh;
  Held<Material> material;
  int subMesh = 0;
  int layer = 0;
  Ref<Camera> camera;  // never set: all cameras
  int sortingOrder = 0;
  bool castsShadows = true;
  bool receivesShadows = true;
};

// Meshes that are drawn in this frame only, without scene objects: crowds, decorations. They are culled,
// sorted and batched together with the mesh renderers, so the order and the size of the calls hardly matter.
class FrameMeshes {
 public:
  // At any time in a frame before its drawing. The matrices are copied.
  static void Draw(const MeshLook& look, std::span<const Matrix4> toWorld);
  static void Draw(const MeshLook& look, const Matrix4& toWorld) { Draw(look, {&toWorld, 1}); }

  // For the drawing classes.
  static void ForEach(const std::function<void(const MeshLook&, std::span<const Matrix4>)>& visit);
  static void Clear();
};

}  // namespace engine
