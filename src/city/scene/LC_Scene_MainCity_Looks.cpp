// The seasons, the level of detail and the effects that stand in the scene.
#include "app/GameMain.h"
#include "app/time/UT_TimeManager.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "engine/gestures/TouchCamera.h"
#include "engine/graphics/MeshRenderer.h"
#include "render/camera/CA_GameCamera.h"
#include "render/effects/RD_Gfx.h"
#include "render/effects/RD_GfxManager.h"
#include "ui/helpers/UI_Helper.h"

using engine::Ref;

void LC_Scene_MainCity::SummerIsComing() {
  _changeSeason(m_kSummerTexList, m_kTerrainSummerTex);
}

void LC_Scene_MainCity::WinterIsComing() {
  _changeSeason(m_kWinterTexList, m_kTerrainWinterTex);
}

void LC_Scene_MainCity::DesertIsComing() {
  _changeSeason(m_kDesertTexList, m_kTerrainDesertTexList);
}

void LC_Scene_MainCity::_changeSeason(const std::vector<std::string>& textures,
                                      const std::vector<std::string>& materials) {
  for (size_t i = 0; i < std::min(m_kSeasonList.size(), textures.size()); ++i) {
    const Ref<engine::Texture> texture = UI_Helper::LoadCityTex(textures[i]);
    if (!texture || !m_kSeasonList[i]) continue;
    m_kSeasonList[i]->SetMainTexture(texture);
    m_kSeasonList[i]->SetTexture("_Control", texture);
  }
  for (size_t i = 0; i < std::min(m_kTerrainDataList.size(), materials.size()); ++i) {
    if (!m_kTerrainDataList[i]) continue;
    if (const auto material = UI_Helper::LoadCityMat(materials[i]))
      m_kTerrainDataList[i]->SetSharedMaterial(material);
  }
}

void LC_Scene_MainCity::CheckLod() {
  if (m_kLodList.empty()) return;
  const Ref<CA_Controller_Base> camera = GameMain::Instance()->GetMainCameraCtrl();
  if (!camera) return;
  const bool isFar = camera->MoveController()->Zoom() > m_fLodDistance;
  if (std::exchange(m_bLodState, isFar) == isFar) return;
  for (const Ref<engine::SceneObject>& detail : m_kLodList)
    if (detail) detail->SetActive(!isFar);
}

void LC_Scene_MainCity::RecordSceneGfx() {
  m_kSceneGfxSet = engine::Scenes::FindAll<RD_Gfx>();
}

void LC_Scene_MainCity::_startSceneGfx() {
  if (std::exchange(m_bIsGfxInit, true)) return;
  for (const Ref<RD_Gfx>& effect : m_kSceneGfxSet) {
    if (!effect) continue;
    effect->m_iGfxHandler = RD_GfxManager::Instance()->RegisterActiveGfx(
        effect, false, 0, 1, true, UT_PrefabPoolManager::PrefabType::PT_GFX);
    effect->Init();
    effect->Active(UT_TimeManager::Instance()->GetProcessTime(), 0);
  }
}
