#include "world/scene/LC_Scene_World.h"

#include <utility>

#include "app/GameMain.h"
#include "app/SM_Define.h"
#include "app/SM_Machine_Base.h"
#include "engine/core/Class.h"
#include "ui/core/UI_Manager.h"
#include "world/marches/LC_LineMat.h"

void LC_Scene_World::OnInit() {
  m_eSceneType = SceneType::ST_WORLD;
}

void LC_Scene_World::ShowScene() {
  LC_SceneBase::ShowScene();
  Owner()->SetActive(true);
  GameMain::Instance()->m_kStateMachine_GameAPP->SetNextState(SM_Define::StateType_GameApp_Playing);
  const int32_t tile = std::exchange(m_iFinishCallbackTileId, 0);
  std::exchange(m_kSceneLoadFinishCallback, {})(tile);
}

void LC_Scene_World::HideScene() {
  Owner()->SetActive(false);
}

void LC_Scene_World::ShowSmallMap() {
  LoadSmallWorldMapVisibleData();
}

void LC_Scene_World::HideSmallMap() {
  UnLoadSmallWorldMapVisibleData();
}

void LC_Scene_World::CloseMapAction() {
  const engine::Ref<UI_Manager> screens = UI_Manager::Instance();
  if (screens->GetUISystem("UI_SYSTEM_MAP_ACTION")) screens->UnLoadUISystem("UI_SYSTEM_MAP_ACTION");
}

engine::Material* LC_Scene_World::GetLineMat(int32_t speedLevel) const {
  if (!m_kLineMat) return nullptr;
  switch (speedLevel) {
    case 1:
      return m_kLineMat->m_kMatSpeedOne;
    case 2:
      return m_kLineMat->m_kMatSpeedTwo;
    case 4:
      return m_kLineMat->m_kMatSpeedFour;
    case 8:
      return m_kLineMat->m_kMatSpeedEight;
    default:
      return nullptr;
  }
}

void LC_Scene_World::SetTileGridPos(const engine::Vector3& pos, const std::string& chooseEffectName) {
  m_kTileGridPos = {pos.x, 0, pos.z};
  m_kTileGridEffect = chooseEffectName;
}

void Describe(engine::Class<LC_Scene_World>& type) {
  using T = LC_Scene_World;
  type.Base<LC_SceneBase>()
      .Scriptable()
      .Field<&T::m_iGotoWorldTileID>()
      .Method<&T::ClearFollowID>()
      .Method<&T::CloseMapAction>();
}
