#pragma once

#include "engine/graphics/Renderer.h"
#include "engine/scene/Behaviour.h"

class RD_BakeShadowManager;
class RD_RenderVisDetect;

// The quad with a building's pre-drawn shadow. RD_BakeShadowManager draws it in place of its own renderer.
class RD_BakeShadowPlane : public engine::Behaviour, public engine::VisibilityListener {
 public:
  // The name of its own renderer's texture, by which the shadow is found on the sheet.
  std::string TextureName() const;
  // A point that changes whenever the plane moves, turns or is scaled.
  engine::Vector3 ChangeKey() const;
  void SetMeshOffset(const engine::Vector3& kOffset);

  engine::Ref<engine::Renderer> m_shadowPlane_Renderer;
  // From its position, along the world's axes: a corner, the opposite one, the one of the larger u and the
  // smaller v, and the last.
  std::vector<engine::Vector3> m_ShadowPlaneVertex;
  std::vector<engine::Vector2> m_ShadowPlaneUVs;
  // Without one, a move is noticed only when a renderer of its own object comes into view.
  engine::Ref<RD_RenderVisDetect> m_ShadowVisDetect;

 private:
  friend void Describe(engine::Class<RD_BakeShadowPlane>& type);

  void OnStarted() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override { OnDisabled(); }
  void OnLateStep() override;
  void OnBecameVisible() override { _reportMove(); }
  void _reportMove();

  engine::Ref<RD_BakeShadowManager> m_shadowMan;
  engine::Vector3 m_PrePosition;  // the change key that was last reported
};
