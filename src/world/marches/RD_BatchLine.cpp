#include "world/marches/RD_BatchLine.h"

#include "app/GameMain.h"
#include "engine/core/Class.h"
#include "engine/graphics/MeshCombiner.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "render/camera/CA_GameCamera.h"
#include "world/marches/RD_WorldLineBase.h"

using engine::Ref;
using engine::Vector2;
using engine::Vector3;

void RD_BatchLine::OnCreated() {
  if (const auto renderer = Get<engine::MeshRenderer>()) renderer->SetMesh(m_LineMesh);
}

void RD_BatchLine::SetWorldLine(RD_WorldLineBase* kLine) {
  m_WorldLineComp = kLine;
}

void RD_BatchLine::SetDirectionAndVertexAlphaSpeed(const engine::Color& kColor, float fSpeed, bool bForward) {
  m_WorldLineColor = {kColor.r, kColor.g, kColor.b, fSpeed};
  m_IsBatchLineForward = bForward;
  UpdateLine();
}

void RD_BatchLine::UpdateLine() {
  if (m_WorldLineComp) {
    m_StartPos = m_WorldLineComp->GetLinePos_Start();
    m_EndPos = m_WorldLineComp->GetLinePos_End();
    if (!m_IsBatchLineForward) std::swap(m_StartPos, m_EndPos);
  }
  GenWorldLineVertexAndUV();
  const Ref<RD_BatchLineManager> manager = RD_BatchLineManager::Instance();
  if (!manager) return;
  if (std::ranges::count(manager->m_subWorldLineList, Ref(this)) == 0)
    manager->m_subWorldLineList.emplace_back(this);
  manager->IsNeedUpdate = true;
}

void RD_BatchLine::GenWorldLineVertexAndUV() {
  constexpr float m_PerStepDistance = 50, width = 0.2f;
  const float length = Distance(m_StartPos, m_EndPos);
  const int segments = std::max(1, static_cast<int>(length / m_PerStepDistance));
  const Vector3 direction = (m_EndPos - m_StartPos).Normalized();
  const Vector3 across = Cross(direction, Vector3::Up()) * width;

  std::vector<Vector3> positions;
  std::vector<Vector2> texturePoints;
  for (int i = 0; i <= segments; ++i) {
    const float along = length / static_cast<float>(segments) * static_cast<float>(i);
    for (const float side : {0.0f, 1.0f}) {
      positions.push_back(m_StartPos + direction * along + across * (side - 0.5f));
      texturePoints.push_back({along * 4, side});
    }
  }
  std::vector<int> triangles;
  for (int k = 0; k < 2 * segments; ++k)
    triangles.insert(triangles.end(), {k % 2 == 0 ? k : k + 2, k + 1, k % 2 == 0 ? k + 2 : k});

  const size_t count = positions.size();
  m_LineMesh->Clear();
  m_LineMesh->SetPositions(std::move(positions));
  m_LineMesh->SetTexturePoints(std::move(texturePoints));
  m_LineMesh->SetColors(std::vector(count, m_WorldLineColor));
  m_LineMesh->SetTriangles(std::move(triangles));
}

void RD_BatchLine::EnableBatchLine() {
  DisableBatchLine();
  SetEnabled(true);
  if (const Ref<RD_BatchLineManager> manager = RD_BatchLineManager::Instance())
    manager->m_subWorldLineList.emplace_back(this);
}

void RD_BatchLine::DisableBatchLine() {
  SetEnabled(false);
  const Ref<RD_BatchLineManager> manager = RD_BatchLineManager::Instance();
  if (!manager) return;
  std::erase(manager->m_subWorldLineList, Ref(this));
  manager->IsNeedUpdate = true;
}

void RD_BatchLine::OnFixedStep() {
  const Ref<RD_BatchLineManager> manager = RD_BatchLineManager::Instance();
  m_IsInScreen = manager && manager->IsLineInScreen(m_StartPos, m_EndPos);
}

Ref<RD_BatchLineManager> RD_BatchLineManager::Instance() {
  static Ref<RD_BatchLineManager> _instance;
  if (const Ref<engine::SceneObject> object =
          _instance ? nullptr : engine::Scenes::FindObject("RD_BatchLineManager"))
    _instance = object->Get<RD_BatchLineManager>();
  return _instance;
}

void RD_BatchLineManager::OnCreated() {
  m_TotalWorldlineMesh->SetName("TotalWorldlineMesh");
  const Ref<engine::MeshRenderer> renderer = Get<engine::MeshRenderer>();
  renderer->SetCastsShadows(false);
  renderer->SetReceivesShadows(false);
  renderer->SetSharedMaterial(m_WorldlineMaterial);
  renderer->SetMesh(m_TotalWorldlineMesh);
}

bool RD_BatchLineManager::IsLineInScreen(const Vector3& kStart, const Vector3& kEnd) const {
  if (!CurMainCamera) return false;
  const Vector2 start(CurMainCamera->WorldToViewport(kStart)), end(CurMainCamera->WorldToViewport(kEnd));
  return FasterLineSegmentIntersection(start, end, {0, 0}, {1, 1}) ||
         FasterLineSegmentIntersection(start, end, {0, 1}, {1, 0});
}

bool RD_BatchLineManager::FasterLineSegmentIntersection(Vector2 p1, Vector2 p2, Vector2 p3, Vector2 p4) {
  const Vector2 a = p2 - p1, b = p3 - p4, c = p1 - p3;
  const float denominator = a.y * b.x - a.x * b.y;
  const auto isWithin = [&](float value) {
    return value >= std::min(0.0f, denominator) && value <= std::max(0.0f, denominator);
  };
  return denominator != 0 && isWithin(b.y * c.x - b.x * c.y) && isWithin(a.x * c.y - a.y * c.x);
}

void RD_BatchLineManager::OnLateStep() {
  CurMainCamera = GameMain::Instance()->m_kMainCamera->GetCurCamera();
  if (IsNeedUpdate || m_CompareRefreshFlag != m_subWorldLineList.size()) UpdateTotalBatchLine();
}

void RD_BatchLineManager::UpdateTotalBatchLine() {
  std::erase(m_subWorldLineList, nullptr);
  std::vector<engine::MeshPiece> pieces;
  for (const Ref<RD_BatchLine>& line : m_subWorldLineList)
    if (line->m_IsInScreen)
      pieces.push_back({.mesh = line->m_LineMesh, .matrix = GetTransform().ToWorld().Inverse()});
  CombineMeshes(pieces, *m_TotalWorldlineMesh);
  m_CompareRefreshFlag = pieces.size();
  IsNeedUpdate = false;
}

void Describe(engine::Class<RD_BatchLine>& type) {
  type.Base<engine::Behaviour>();
}

void Describe(engine::Class<RD_BatchLineManager>& type) {
  type.Base<engine::Behaviour>().Field<&RD_BatchLineManager::m_WorldlineMaterial>();
}
