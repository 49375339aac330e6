#pragma once

#include "render/effects/RD_GfxSurfaceLayer.h"

// A layer that stretches a flat rectangle between two siblings of its node. The first mesh parameter is its
// width.
class RD_GfxLayer_LinkMesh : public RD_GfxSurfaceLayer {
 public:
  enum class LinkMeshType { LMT_RECT = 0 };

  void Init() override;
  bool Play(double fDeltaTime) override;

 private:
  friend void Describe(engine::Class<RD_GfxLayer_LinkMesh>& type);

  bool _updateLink();

  LinkMeshType m_iMeshType = LinkMeshType::LMT_RECT;
  engine::Ref<engine::Transform> m_kStartTransform, m_kTargetTransform;
};
