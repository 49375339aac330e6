/*
 * Does the work that falls due when the application enters or leaves a state: starting the
 * launcher, opening and closing screens, playing the opening. Nearly all of it happens in
 * StateStart; after that the state idles until SetNextState is called on the machine. Saved
 * preferences decide whether the opening video and cut scene run or are passed over. The states
 * keep no progress of their own and work through GameMain and the other shared managers.
 */
#include "app/SM_State_GameApp.h"

#include "app/GameMain.h"
#include "app/SM_Machine_Base.h"
#include "app/UI_System_VideoPlayer.h"
#include "app/UT_EnterGamePostMessage.h"
#include "app/devtools/ProfilerFactory.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/Pv_SceneLoader.h"
#include "app/scenes/Pv_SceneLoaderBackGround.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "app/time/UT_TimeManager.h"
#include "engine/graphics/Atmosphere.h"
#include "engine/platform/Preferences.h"
#include "launcher/telemetry/UT_ReportManagerImpl.h"
#include "render/camera/CA_GameCamera.h"
#include "stores/economy/AS_DailyAward.h"
#include "stores/player/AS_VIP.h"
#include "tutorial/story/LC_CutSceneManager.h"
#include "ui/core/UI_Manager.h"
#include "ui/lua/ScreenScript.h"

using engine::Preferences;
using engine::Ref;

// ---------------------------------------------------------------- launching

SM_State_GameLaunch::SM_State_GameLaunch() : SM_State_GameApp(SM_Define::StateType_GameApp_Launch) {}

// Asks for no next state, so the machine stays here until the request comes from elsewhere.
void SM_State_GameLaunch::StateStart(SM_Machine_Base&, double, float) {
  GameMain::Instance()->StartLauncher();
}

// ---------------------------------------------------------------- logging in

SM_State_GameLogin::SM_State_GameLogin() : SM_State_GameApp(SM_Define::StateType_GameApp_Login) {}

void SM_State_GameLogin::StateStart(SM_Machine_Base&, double, float) {
  // Empty text counts as not yet shown. The login screen is loaded in this same call whether or
  // not the video is started.
  if (Preferences::Shared().GetText(CG_PLAYED).empty()) GameMain::Instance()->PlayCGVideo();
  UI_Manager::Instance()->LoadUISystem("UI_SYSTEM_LOGIN");
}

void SM_State_GameLogin::StateEnd(SM_Machine_Base&, double, float) {
  UI_Manager::Instance()->UnLoadUISystem("UI_SYSTEM_LOGIN");
}

// ---------------------------------------------------------------- playing

SM_State_GamePlaying::SM_State_GamePlaying() : SM_State_GameApp(SM_Define::StateType_GameApp_Playing) {}

// Shows what wants to pop up once the main screen has settled.
static engine::Task DOWhileMainUILoadComplete() {
  // The shared objects are fetched only after this wait, so the coroutine works with those that
  // exist when the pop-ups are due.
  co_await engine::Seconds(0.5f);
  const Ref<GameMain> game = GameMain::Instance();
  UT_EnterGamePostMessage& popups = *UT_EnterGamePostMessage::Instance();
  game->m_ShowSceneTime = UT_TimeManager::Instance()->GetServerTime();
  // The order matters: reset the queue, fill it, then start it with DeQueue. The VIP page is
  // queued ahead of the welfare page.
  popups.ReUse();
  if (game->m_bShowVipPopup && !Store<AS_VIP>()->GetIsMaxLevel()) popups.EnQueue("UI_SYSTEM_VIP_POPUP");
  // Cleared even if the player is at the top level and saw nothing, so a later entry shows the
  // page only if the flag is set again.
  game->m_bShowVipPopup = false;
  // If the script returns no table, the welfare page is left out and the rest goes on.
  if (Store<AS_DailyAward>()->CanShowUI())
    if (const auto page = ScreenScript::MakeTable("lua_UT_Helper.CreateWalfareUIParam", 6))
      popups.EnQueue("UI_SYSTEM_WALFARE", page);
  popups.DeQueue();
}

void SM_State_GamePlaying::StateStart(SM_Machine_Base&, double, float) {
  GameMain::Instance()->m_kMainCamera->SetCameraControllerType(CA_GameCamera::ControllerType::CT_MAINCITY);
  UI_Manager::Instance()->LoadUISystem("UI_SYSTEM_MAINCITYUI");
  GameMain::Instance()->ClearLauncherCoroutine();
  ProfilerFactory::DumpProfilerInfo(0, true);
  // The pop-up routine outlives this call by at least half a second, so it is handed to a manager
  // instead of being run here.
  UT_CoroutineManager::Instance()->StartCast(DOWhileMainUILoadComplete());
}

// ---------------------------------------------------------------- the opening cut scene

SM_State_GameCutScene::SM_State_GameCutScene()
    : SM_State_GameApp(SM_Define::StateType_GameApp_InGameCutScene) {}

void SM_State_GameCutScene::StateStart(SM_Machine_Base& kMachine, double, float) {
  const Ref<GameMain> game = GameMain::Instance();
  // Already played, for example a saved 1: the main city is preloaded and the machine moves from
  // 102 to 103 in its next step. None of the cut scene setup below is touched.
  if (FirstEnterGamePlayCutScene() > 0) {
    game->RunTask(game->m_kUISystem_SceneLoader->Get<Pv_SceneLoader>()->PreloadScene("MainCity_02"));
    kMachine.SetNextState(SM_Define::StateType_GameApp_Login);
    return;
  }
  game->m_kUISystem_SceneLoader->SetActive(false);
  Pv_SceneLoaderBackGround::Instance()->ShowOrHide(false, false);
  LC_CutSceneManager::Instance()->LoadCutScene("World_Scene_01");
  // Stored as soon as the scene is loaded, not when it ends, so a scene broken off halfway still
  // counts as played.
  SetFirstEnterGamePlayCutScene(1);
  const auto scenes = LC_SceneManager::Instance();
  engine::Atmosphere& atmosphere = engine::Atmosphere::Current();
  atmosphere.ambientAbove = scenes->CutSceneAmbientSkyColor;
  // Flat light has one colour, so the lower one follows the upper. In other modes the lower one
  // stays as it was.
  if (scenes->CutSceneAmbientMode == LC_SceneManager::FLAT) atmosphere.ambientBelow = atmosphere.ambientAbove;
  UT_ReportManagerImpl::Instance()->ReportCommonData(FunnelDataType::FDT_PLAY_TIMELINE, "Begin_TimeLine", 0,
                                                     "0", "0");
}

int32_t SM_State_GameCutScene::FirstEnterGamePlayCutScene() {
  return Preferences::Shared().GetInt(FIRST_ENTER_GAME_PLAY_CUTSCENE);
}

void SM_State_GameCutScene::SetFirstEnterGamePlayCutScene(int32_t iValue) {
  // A value of 1 is stored, while 0 or less removes the entry instead of being written.
  if (iValue > 0)
    Preferences::Shared().SetInt(FIRST_ENTER_GAME_PLAY_CUTSCENE, iValue);
  else
    Preferences::Shared().Delete(FIRST_ENTER_GAME_PLAY_CUTSCENE);
}

// ---------------------------------------------------------------- the opening video as a screen

SM_State_GamePlayVideo::SM_State_GamePlayVideo() : SM_State_GameApp(SM_Define::StateType_GameApp_PlayVideo) {}

void SM_State_GamePlayVideo::StateStart(SM_Machine_Base& kMachine, double, float) {
  // A video seen before is passed over: the cut scene state is asked for and no screen is loaded.
  if (UI_System_VideoPlayer::FirstEnterGamePlayVide() > 0) {
    kMachine.SetNextState(SM_Define::StateType_GameApp_InGameCutScene);
    return;
  }
  UI_Manager::Instance()->LoadUISystem("UI_SYSTEM_VIDEO_PLAYER");
  GameMain::Instance()->m_kUISystem_SceneLoader->SetActive(false);
  Pv_SceneLoaderBackGround::Instance()->ShowOrHide(false, false);
}

void SM_State_GamePlayVideo::StateEnd(SM_Machine_Base&, double, float) {
  // This also runs after the early return in StateStart, so the loader is switched on even if this
  // state never switched it off.
  GameMain::Instance()->m_kUISystem_SceneLoader->SetActive(true);
}
