#include "render/effects/RD_GfxLayer_LinkMesh.h"

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "util/UT_Math.h"

using engine::Vector3;

void RD_GfxLayer_LinkMesh::Init() {
  RD_GfxLayerBase::Init();
  if (const auto renderer = Get<engine::MeshRenderer>(); renderer && m_iMeshType == LinkMeshType::LMT_RECT) {
    const engine::Held<engine::Mesh> mesh = MakeRect(0, 0);
    mesh->SetName("Link Rect Mesh");
    mesh->MarkChanging();
    renderer->SetMesh(mesh);
  }
  _prepareMaterials();
}

bool RD_GfxLayer_LinkMesh::Play(double fDeltaTime) {
  if (_isUnseen(fDeltaTime) || !RD_GfxLayerBase::Play(fDeltaTime) || !_updateLink()) return false;
  _setMaterials(_diffuseColor(), _withRepeat(_animatedUV(FirstRow::Bottom)));
  return true;
}

bool RD_GfxLayer_LinkMesh::_updateLink() {
  if (!m_kStartTransform || !m_kTargetTransform) {
    engine::Log::Error("Invalid TransformData.");
    return false;
  }
  if (m_iMeshType != LinkMeshType::LMT_RECT) return false;
  const Vector3 start = m_kStartTransform->LocalPosition(), target = m_kTargetTransform->LocalPosition();
  const Vector3 way = target - start;
  const float degrees = std::acos(std::clamp(way.Normalized().z, -1.0f, 1.0f)) * engine::radiansToDegrees;
  GetTransform().SetLocalPosition(start + way / 2);
  GetTransform().SetLocalAngles({0, way.x < 0 ? -degrees : degrees, 0});

  const auto renderer = Get<engine::MeshRenderer>();
  if (!renderer || !renderer->GetMesh()) return false;
  renderer->GetMesh()->SetPositions(
      RectCorners(_meshParameter(0), UT_Math::ComputeLineLengthXY(start, target)));
  return true;
}

void Describe(engine::Class<RD_GfxLayer_LinkMesh>& type) {
  using T = RD_GfxLayer_LinkMesh;
  type.Base<RD_GfxSurfaceLayer>()
      .Enum<T::LinkMeshType::LMT_RECT>()
      .Field<&T::m_iMeshType>()
      .Field<&T::m_kStartTransform>()
      .Field<&T::m_kTargetTransform>();
}
