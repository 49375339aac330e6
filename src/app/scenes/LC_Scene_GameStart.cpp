#include "app/scenes/LC_Scene_GameStart.h"

#include "app/GameMain.h"
#include "app/SM_Define.h"
#include "app/SM_Machine_Base.h"
#include "app/scenes/LC_SceneManager.h"
#include "engine/core/Class.h"

void LC_Scene_GameStart::OnInit() {
  engine::Scenes::Keep(*Owner());
}

void LC_Scene_GameStart::ShowScene() {
  GameMain::Instance()->m_kStateMachine_GameAPP->SetNextState(SM_Define::StateType_GameApp_Login);
}

void LC_Scene_GameStart::HideScene() {
  LC_SceneManager::Instance()->OnUnLoadScene(SceneType::ST_GAME_START);
}

void Describe(engine::Class<LC_Scene_GameStart>& type) {
  type.Base<LC_SceneBase>().Field<&LC_Scene_GameStart::m_kCutScene_Start>();
}
