#include "tutorial/story/OnSkip.h"

#include "app/GameMain.h"
#include "app/SM_Define.h"
#include "app/SM_Machine_Base.h"
#include "app/scenes/Pv_SceneLoader.h"
#include "engine/core/Class.h"
#include "launcher/telemetry/UT_ReportManagerImpl.h"
#include "tutorial/story/LC_CutSceneManager.h"
#include "tutorial/story/TalkSections.h"
#include "ui/core/UI_Manager.h"

static void Report(FunnelDataType type, const std::string& tag) {
  UT_ReportManagerImpl::Instance()->ReportCommonData(type, tag, 0, "0", "0");
}

void OnSkip::LeaveForLogin(const std::string& kCutScene, const std::string& kNextScene,
                           const std::string& kTag) {
  GameMain& game = *GameMain::Instance();
  game.m_kUISystem_SceneLoader->SetActive(true);
  game.RunTask(game.m_kUISystem_SceneLoader->Get<Pv_SceneLoader>()->PreloadScene(kNextScene));
  LC_CutSceneManager::Instance()->UnloadCutScene(kCutScene);
  game.m_kStateMachine_GameAPP->SetNextState(SM_Define::StateType_GameApp_Login);
  Report(FunnelDataType::FDT_TIMELINE_END, kTag);
}

void OnSkip::OnButtonFullScreen() {
  _showSkip(true);
  m_FullButton->SetActive(false);
}

void OnSkip::skip() {
  UI_Manager::Instance()->UnLoadUISystem(LC_BeginnerTutorialSection_TalkTimeLine::screen);
  LeaveForLogin("World_Scene_01", "MainCity_02", "End_TimeLineBySkip");
  Report(FunnelDataType::FDT_SKIP_TIMELINE, "Skip_TimeLine");
}

void Describe(engine::Class<OnSkip>& type) {
  using T = OnSkip;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kSkipNode>()
      .Field<&T::m_FullButton>()
      .Method<&T::OnButtonFullScreen>()
      .Method<&T::skip>()
      .Method<&T::_showSkip>();
}
