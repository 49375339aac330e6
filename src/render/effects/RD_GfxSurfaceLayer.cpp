#include "render/effects/RD_GfxSurfaceLayer.h"

#include "engine/core/Class.h"

using engine::Held;
using engine::MeshRenderer;
using engine::Ref;
using engine::Vector4;
using enum RD_GfxSurfaceLayer::TextureAnimType;

static constexpr Vector4 wholeTexture{0, 0, 1, 1};

std::vector<engine::Vector3> RD_GfxSurfaceLayer::RectCorners(float fSizeX, float fSizeZ) {
  const float x = fSizeX / 2, z = fSizeZ / 2;
  return {{-x, 0, z}, {-x, 0, -z}, {x, 0, z}, {x, 0, -z}};
}

Held<engine::Mesh> RD_GfxSurfaceLayer::MakeRect(float fSizeX, float fSizeZ) {
  Held<engine::Mesh> mesh = engine::MakeAsset<engine::Mesh>();
  mesh->SetPositions(RectCorners(fSizeX, fSizeZ));
  mesh->SetTexturePoints({{0, 1}, {0, 0}, {1, 1}, {1, 0}});
  mesh->SetColors(std::vector(4, engine::Color::White()));
  mesh->SetTriangles({0, 1, 2, 1, 2, 3});
  return mesh;
}

float RD_GfxSurfaceLayer::_meshParameter(size_t index) const {
  return index < m_afProgramMeshParameter.size() ? m_afProgramMeshParameter[index] : 0;
}

std::vector<Ref<MeshRenderer>> RD_GfxSurfaceLayer::_prepareMaterials() {
  using Wrap = engine::Texture::Wrap;
  const Wrap wrap = m_iTextureAnimType == TAT_UVANIM && m_bRepeateTexture ? Wrap::Repeat : Wrap::Clamp;
  std::vector<Ref<MeshRenderer>> animated;
  m_kMaterialList.clear();
  for (const Ref<MeshRenderer>& renderer : EnabledPartsOf<MeshRenderer>(*Owner())) {
    renderer->SetCastsShadows(false);
    renderer->SetReceivesShadows(false);
    if (!renderer->SharedMaterial() || !renderer->SharedMaterial()->Has("_DiffuseColor")) continue;
    engine::Material* material = renderer->OwnMaterial();
    if (engine::Texture* texture = material->MainTexture()) texture->SetWrap(wrap);
    m_kMaterialList.emplace_back(material);
    animated.push_back(renderer);
  }
  return animated;
}

Vector4 RD_GfxSurfaceLayer::_animatedUV(FirstRow eFirstRow) const {
  if (m_iTextureAnimType == TAT_UVANIM) {
    const float u = ValueAt(m_kUVSpeedAnimCurve_SpeedX, m_fPhase, 0);
    return {u, m_bUVUniformSpeed ? u : ValueAt(m_kUVSpeedAnimCurve_SpeedY, m_fPhase, u), 1, 1};
  }
  if (m_iTextureAnimType != TAT_SHEET) return wholeTexture;
  const float frame = ValueAt(m_kSheetFramAnimCurve_FrameSpeed, m_fPhase, 0);
  return _computeUVCoordWithFrameIndex(std::abs(frame) < 1e9f ? static_cast<int32_t>(frame) : 0, eFirstRow);
}

Vector4 RD_GfxSurfaceLayer::_computeUVCoordWithFrameIndex(int32_t iFrame, FirstRow eFirstRow) const {
  const auto count = [&](size_t index) -> int64_t {
    return index < m_aiSheetCountConfig.size() ? std::max(m_aiSheetCountConfig[index], 1) : 1;
  };
  const int64_t columns = count(0), rows = count(1);
  const int64_t column = iFrame % columns, row = iFrame / columns % rows;
  const float width = 1.0f / columns, height = 1.0f / rows;
  return {column * width, (eFirstRow == FirstRow::Top ? rows - 1 - row : row) * height, width, height};
}

Vector4 RD_GfxSurfaceLayer::_withRepeat(Vector4 kUV) const {
  if (!m_bRepeateTexture) return kUV;
  return {kUV.x, kUV.y, static_cast<float>(m_iTextureRepeateX), static_cast<float>(m_iTextureRepeateY)};
}

void RD_GfxSurfaceLayer::_setMaterials(const engine::Color& kColor, const Vector4& kUV) {
  for (const Held<engine::Material>& material : m_kMaterialList) {
    material->SetColor("_DiffuseColor", kColor);
    material->SetVector("_UVSpeed", kUV);
  }
}

void RD_GfxSurfaceLayer::Deactive() {
  RD_GfxLayerBase::Deactive();
  _setMaterials(engine::Color::White(), _withRepeat(wholeTexture));
}

void Describe(engine::Class<RD_GfxSurfaceLayer>& type) {
  using T = RD_GfxSurfaceLayer;
  type.Base<RD_GfxLayerBase>()
      .Enum<TAT_NONE, TAT_UVANIM, TAT_SHEET, TAT_CUSTOM_SHEET>()
      .Field<&T::m_afProgramMeshParameter>()
      .Field<&T::m_bRepeateTexture>()
      .Field<&T::m_iTextureRepeateX>()
      .Field<&T::m_iTextureRepeateY>()
      .Field<&T::m_iTextureAnimType>()
      .Field<&T::m_bUVUniformSpeed>()
      .Field<&T::m_kUVSpeedAnimCurve_SpeedX>()
      .Field<&T::m_kUVSpeedAnimCurve_SpeedY>()
      .Field<&T::m_aiSheetCountConfig>()
      .Field<&T::m_kSheetFramAnimCurve_FrameSpeed>();
}
