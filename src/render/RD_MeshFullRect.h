#pragma once

#include "engine/scene/Behaviour.h"

// Gives the mesh renderer on its object a rectangle in the xy plane whose frame keeps its width at any size.
class RD_MeshFullRect : public engine::Behaviour {
 public:
  // The size, the width of the frame, and that width in the texture.
  void ResetMesh(float x, float y, float xEdge, float yEdge, float uvx, float uvy);
};
void Describe(engine::Class<RD_MeshFullRect>& type);
