#pragma once

#include "render/effects/RD_GfxSurfaceLayer.h"

// A layer that shows a mesh with an animated colour and texture.
class RD_GfxLayer_Mesh : public RD_GfxSurfaceLayer {
 public:
  enum class MeshType {
    MT_PATCH = 0,     // parameters: the size along x and along z
    MT_CYLINDER = 1,  // the top radius, the bottom radius, the height, the number of segments
    MT_CUSTOM = 2     // the renderer's own mesh
  };

  void Init() override;
  bool Play(double fDeltaTime) override;

  // The frame that TAT_CUSTOM_SHEET shows.
  int32_t GetCustomSheetFrameIndex() const { return m_iCustomSheetFrameIndex; }
  void SetCustomSheetFrameIndex(int32_t iFrame) { m_iCustomSheetFrameIndex = iFrame; }

  int32_t m_iOrderInLayer = 0;  // Init makes it the sorting order of the renderers

 private:
  friend void Describe(engine::Class<RD_GfxLayer_Mesh>& type);

  engine::Held<engine::Mesh> _makeCylinder() const;

  MeshType m_iMeshType = MeshType::MT_PATCH;
  int32_t m_iCustomSheetFrameIndex = 0;
};
