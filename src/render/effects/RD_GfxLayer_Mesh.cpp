#include "render/effects/RD_GfxLayer_Mesh.h"

#include <numeric>

#include "engine/core/Class.h"
#include "render/RD_Helper.h"

using enum RD_GfxLayer_Mesh::MeshType;
using enum RD_GfxSurfaceLayer::TextureAnimType;

void RD_GfxLayer_Mesh::Init() {
  RD_GfxLayerBase::Init();
  if (const auto renderer = Get<engine::MeshRenderer>()) {
    if (m_iMeshType == MT_PATCH) renderer->SetMesh(MakeRect(_meshParameter(0), _meshParameter(1)));
    if (m_iMeshType == MT_CYLINDER) renderer->SetMesh(_makeCylinder());
  }
  for (const auto& renderer : _prepareMaterials()) renderer->SetSortingOrder(m_iOrderInLayer);

  // An authored mesh shows its first frame until the window begins.
  if (m_iMeshType != MT_CUSTOM || m_iTextureAnimType != TAT_SHEET) return;
  m_fPhase = 0;
  _setMaterials(_diffuseColor(), _animatedUV(FirstRow::Top));
}

// Every other triangle faces inwards: the shaders of effects draw both sides.
engine::Held<engine::Mesh> RD_GfxLayer_Mesh::_makeCylinder() const {
  constexpr float fewestSegments = 3, mostSegments = 1024;
  const float top = _meshParameter(0), bottom = _meshParameter(1), height = _meshParameter(2);
  const int segments = static_cast<int>(std::min(std::max(fewestSegments, _meshParameter(3)), mostSegments));

  std::vector<engine::Vector3> positions;
  std::vector<engine::Vector2> texturePoints;
  for (int i = 0; i <= segments; ++i) {
    const float fraction = static_cast<float>(i) / segments;
    const float angle = fraction * 2 * std::numbers::pi_v<float>;
    positions.emplace_back(top * std::cos(angle), height, top * std::sin(angle));
    positions.emplace_back(bottom * std::cos(angle), 0, bottom * std::sin(angle));
    texturePoints.insert(texturePoints.end(), {{fraction, 0}, {fraction, 1}});
  }
  std::vector<int> strip(positions.size());
  std::iota(strip.begin(), strip.end(), 0);

  engine::Held<engine::Mesh> mesh = engine::MakeAsset<engine::Mesh>();
  mesh->SetPositions(std::move(positions));
  mesh->SetTexturePoints(std::move(texturePoints));
  mesh->SetColors(std::vector(strip.size(), engine::Color::White()));
  mesh->SetTriangles(RD_Helper::ConvertIndiceListToTriangleList(strip));
  return mesh;
}

bool RD_GfxLayer_Mesh::Play(double fDeltaTime) {
  if (_isUnseen(fDeltaTime) || !RD_GfxLayerBase::Play(fDeltaTime)) return false;
  const engine::Vector4 uv = m_iTextureAnimType == TAT_CUSTOM_SHEET
                                 ? _computeUVCoordWithFrameIndex(m_iCustomSheetFrameIndex, FirstRow::Top)
                                 : _animatedUV(FirstRow::Top);
  _setMaterials(_diffuseColor(), _withRepeat(uv));
  return true;
}

void Describe(engine::Class<RD_GfxLayer_Mesh>& type) {
  using T = RD_GfxLayer_Mesh;
  type.Base<RD_GfxSurfaceLayer>()
      .Enum<MT_PATCH, MT_CYLINDER, MT_CUSTOM>()
      .Field<&T::m_iMeshType>()
      .Field<&T::m_iCustomSheetFrameIndex>()
      .Field<&T::m_iOrderInLayer>();
}
