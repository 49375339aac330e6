#pragma once

#include "engine/graphics/MeshRenderer.h"
#include "render/effects/RD_GfxLayerBase.h"

// What the mesh layer and the link layer share: they animate the colour and the texture of the meshes on and
// below their node. Only materials with a "_DiffuseColor" take part, which are those of the particle shaders.
class RD_GfxSurfaceLayer : public RD_GfxLayerBase {
 public:
  enum class TextureAnimType { TAT_NONE = 0, TAT_UVANIM = 1, TAT_SHEET = 2, TAT_CUSTOM_SHEET = 3 };

  void Deactive() override;

 protected:
  // Where the first row of a sheet's frames lies.
  enum class FirstRow { Top, Bottom };

  // A white rectangle in the horizontal plane, around the origin.
  static std::vector<engine::Vector3> RectCorners(float fSizeX, float fSizeZ);
  static engine::Held<engine::Mesh> MakeRect(float fSizeX, float fSizeZ);

  float _meshParameter(size_t index) const;  // 0 for one that isn't given
  // Gives each renderer that takes part a material of its own. The result is those renderers.
  std::vector<engine::Ref<engine::MeshRenderer>> _prepareMaterials();

  // The texture's offset in x and y and its scale in z and w, as "_UVSpeed" takes them.
  engine::Vector4 _animatedUV(FirstRow eFirstRow) const;
  engine::Vector4 _computeUVCoordWithFrameIndex(int32_t iFrame, FirstRow eFirstRow) const;
  engine::Vector4 _withRepeat(engine::Vector4 kUV) const;
  void _setMaterials(const engine::Color& kColor, const engine::Vector4& kUV);

  TextureAnimType m_iTextureAnimType = TextureAnimType::TAT_NONE;

 private:
  friend void Describe(engine::Class<RD_GfxSurfaceLayer>& type);

  std::vector<float> m_afProgramMeshParameter;
  bool m_bRepeateTexture = false;
  int32_t m_iTextureRepeateX = 1, m_iTextureRepeateY = 1;
  bool m_bUVUniformSpeed = false;  // v follows the curve of u
  OptionalCurve m_kUVSpeedAnimCurve_SpeedX, m_kUVSpeedAnimCurve_SpeedY;
  std::vector<int32_t> m_aiSheetCountConfig;       // columns and rows, each taken as at least 1
  OptionalCurve m_kSheetFramAnimCurve_FrameSpeed;  // the frame's number
  std::vector<engine::Held<engine::Material>> m_kMaterialList;
};
