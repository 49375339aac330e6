#include "app/GameMain.h"
#include "app/scenes/LC_SceneManager.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "engine/codecs/Text.h"
#include "util/UT_Helper.h"
#include "util/UT_Math.h"
#include "world/data/LC_WorldManager.h"

using engine::Ref;
using engine::Vector3;

bool UT_Helper::CheckTileIsObstacle(int32_t tileID) {
  return LC_WorldManager::Instance()->m_kMapTile.CheckTileIsObstacle(tileID);
}

void UT_Helper::LookAtBuilding(int32_t buildID) {
  if (const auto city = LC_SceneManager::Instance()->GetScene<LC_Scene_MainCity>(SceneType::ST_MAIN_CITY))
    city->LookAtBuilding(buildID);
}

void UT_Helper::SetUIRenderCamera(std::string_view kParam) {
  const auto parts = engine::Split(kParam, '|');
  if (parts.size() < 3) return;
  const Vector3 position = ParseVector3Parameter(parts[0]);
  const Vector3 angles = ParseVector3Parameter(parts[1]);
  const Ref<GameMain> game = GameMain::Instance();
  game->m_kUI3DRenderCamera->GetTransform().SetLocalPosition(position);
  game->m_kUI3DRenderCamera->GetTransform().SetLocalAngles(angles);
  game->Set3DUICameraFOV(UT_Math::ParseFloat(parts[2]));
}
