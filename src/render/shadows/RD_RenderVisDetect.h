#pragma once

#include "engine/graphics/Renderer.h"
#include "engine/scene/Behaviour.h"

class RD_BakeShadowManager;
class RD_BakeShadowPlane;

// Has a building's shadow plane drawn as soon as the renderer on its own object comes into view.
class RD_RenderVisDetect : public engine::Behaviour, public engine::VisibilityListener {
 public:
  // Takes the plane out of the drawing.
  void OnInValidMesh();

  engine::Ref<RD_BakeShadowPlane> m_ParentBakeSP_Comp;
  engine::Bounds MeshBounds;
  engine::Bounds m_OffsetBounds;  // MeshBounds, moved along with the plane

 private:
  void OnStarted() override;
  void OnBecameVisible() override;

  engine::Ref<RD_BakeShadowManager> m_ParentShadowMan;
};
void Describe(engine::Class<RD_RenderVisDetect>& type);
