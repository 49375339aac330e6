#include "render/shadows/RD_BakeShadowManager.h"

#include "app/GameMain.h"
#include "app/log/GS_GameLog.h"
#include "app/scenes/LC_SceneManager.h"
#include "engine/core/Class.h"
#include "engine/graphics/MeshRenderer.h"
#include "render/camera/CA_GameCamera.h"
#include "render/shadows/RD_BakeShadowPlane.h"

using engine::Ref;
using engine::Vector2;
using engine::Vector3;

namespace {

const Vector3 lift{0, 0.05f, 0};  // keeps the shadows out of the ground
constexpr size_t cornerCount = 4;
constexpr int uvOfCorner[cornerCount] = {0, 1, 3, 2};
constexpr int quadTriangles[] = {0, 2, 1, 0, 1, 3};

Ref<engine::Camera> GameCamera() {
  const Ref<GameMain> game = GameMain::Instance();
  return game && game->m_kMainCamera ? game->m_kMainCamera->GetCurCamera() : nullptr;
}

}  // namespace

void RD_BakeShadowManager::OnCreated() {
  engine::Scenes::Loaded().Add(engine::Bind<&RD_BakeShadowManager::_onSceneLoaded>(this));
  ClearAll();
}

void RD_BakeShadowManager::_onSceneLoaded(engine::Scene*) {
  CurMainCamera = GameCamera();
  if (CurMainCamera) Fplanes = CurMainCamera->GetFrustum();
}

void RD_BakeShadowManager::ClearAll() {
  subShadowPlaneList.clear();
  m_ShadowMesh->Clear();
  m_ShadowUV.clear();
  GetShadowUVDict();
  CurMainCamera = GameCamera();

  engine::MeshRenderer& renderer = *Get<engine::MeshRenderer>();
  renderer.SetCastsShadows(false);
  renderer.SetReceivesShadows(false);
  renderer.SetSharedMaterial(m_TotalShadow_material);
  renderer.SetMesh(m_ShadowMesh);
}

void RD_BakeShadowManager::GetShadowUVDict() {
  if (!m_ShadowUV.empty() || !m_ShadowSheetData) return;
  for (const auto& [name, infos] : m_ShadowSheetData->unitList) {
    if (infos.size() < 4) {
      GS_GameLog::LogError("The shadow " + name + " has no rectangle on the sheet");
      continue;
    }
    const float x = infos[0], y = infos[1], w = infos[2], h = infos[3];
    m_ShadowUV[name] = {{x, y}, {x + w, y + h}, {x, y + h}, {x + w, y}};
  }
}

const std::vector<Vector2>* RD_BakeShadowManager::FindShadowUV(const std::string& kTextureName) const {
  const auto found = m_ShadowUV.find(kTextureName);
  return found == m_ShadowUV.end() ? nullptr : &found->second;
}

void RD_BakeShadowManager::AddPlane(RD_BakeShadowPlane* kPlane) {
  if (std::ranges::count(subShadowPlaneList, kPlane, &Ref<RD_BakeShadowPlane>::Get)) return;
  subShadowPlaneList.push_back(kPlane);
  m_bListChanged = true;
}

void RD_BakeShadowManager::RemovePlane(RD_BakeShadowPlane* kPlane) {
  if (std::erase(subShadowPlaneList, kPlane)) m_bListChanged = true;
}

void RD_BakeShadowManager::OnLateStep() {
  if (!m_bListChanged) return;
  const Ref<LC_SceneManager> scenes = LC_SceneManager::Instance();
  if (!scenes || !scenes->IsMapLoading()) GenerateTotalShadowPlane();
}

void RD_BakeShadowManager::OnFixedStep() {
  if (IsNeedUpdate) GenerateTotalShadowPlane();
}

void RD_BakeShadowManager::GenerateTotalShadowPlane() {
  std::vector<Vector3> positions;
  std::vector<Vector2> uvs;
  std::vector<int> triangles;
  for (const Ref<RD_BakeShadowPlane>& plane : subShadowPlaneList) {
    if (!plane || plane->m_ShadowPlaneVertex.size() < cornerCount) continue;
    const bool isOnSheet =
        FindShadowUV(plane->TextureName()) && plane->m_ShadowPlaneUVs.size() >= cornerCount;
    for (const int corner : quadTriangles) triangles.push_back(positions.size() + corner);
    for (size_t corner = 0; corner < cornerCount; ++corner) {
      positions.push_back(plane->GetTransform().Position() + lift + plane->m_ShadowPlaneVertex[corner]);
      uvs.push_back(isOnSheet ? plane->m_ShadowPlaneUVs[uvOfCorner[corner]] : Vector2());
    }
  }
  m_ShadowMesh->Clear();
  m_ShadowMesh->SetPositions(std::move(positions));
  m_ShadowMesh->SetTexturePoints(std::move(uvs));
  m_ShadowMesh->SetTriangles(std::move(triangles));
  m_ShadowMesh->RecomputeNormals();
  m_bListChanged = IsNeedUpdate = false;
}

void Describe(engine::Class<RD_BakeShadowManager>& type) {
  using T = RD_BakeShadowManager;
  type.Base<engine::Behaviour>().Field<&T::m_TotalShadow_material>().Field<&T::m_ShadowSheetData>();
}
