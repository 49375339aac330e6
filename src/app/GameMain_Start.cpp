// How the game starts, from the first scene to the login: the steps of GameMain in their order.
#include "app/GameMain.h"
#include "app/SM_Machine_Base.h"
#include "app/SM_State_GameApp.h"
#include "app/UI_System_VideoPlayer.h"
#include "app/device/UT_MemoryManager.h"
#include "app/device/UT_PerformanceSettings.h"
#include "app/device/UT_SystemInformation.h"
#include "app/log/GS_GameLog.h"
#include "app/lua/LC_LuaManager.h"
#include "app/pools/UT_PrefabLoadingQueueManager.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/Pv_SceneLoader.h"
#include "chat/public/LC_ChatController.h"
#include "city/ground/CityMaze.h"
#include "city/reminders/LC_HotRemindManager.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/audio/FullScreenFilm.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Shader.h"
#include "engine/platform/Preferences.h"
#include "launcher/Launcher.h"
#include "launcher/bundles/AB_BundleHelper.h"
#include "launcher/bundles/AssetBundleManager.h"
#include "launcher/hotupdate/GS_CDNManager.h"
#include "launcher/hotupdate/GS_GameStartLangauge.h"
#include "launcher/hotupdate/GS_ProgressController.h"
#include "launcher/telemetry/UT_ReportManagerImpl.h"
#include "net/NW_HandlerManager.h"
#include "net/NW_NetworkManager.h"
#include "net/OBBDownloader.h"
#include "net/accounts/LC_AccountController.h"
#include "net/accounts/LC_SdkManager.h"
#include "net/transfer/UT_CustomFileUploadManager.h"
#include "render/audio/AD_AudioManager.h"
#include "render/camera/CA_GameCamera.h"
#include "render/effects/RD_GfxManager.h"
#include "stores/LC_SemaphoreManager.h"
#include "stores/LC_UserInfoManager.h"
#include "tutorial/beginner/LC_BeginnerTutorialManager.h"
#include "tutorial/recommended/LC_RecTutorialManager.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/core/UI_TipManager.h"
#include "ui/helpers/UI_Helper.h"
#include "util/UT_Helper.h"
#include "world/alliance/LC_LeagueBoxManager.h"
#include "world/alliance/LC_LeagueIndependDataManager.h"
#include "world/data/LC_WorldManager.h"
#include "world/data/LC_WorldStaticObjectManager.h"
#include "world/marches/LC_GlobalActionManager.h"

using engine::NextFrame;
using engine::Task;
using LauncherState = GS_ProgressController::LauncherState;
using PrefabType = UT_PrefabPoolManager::PrefabType;

static bool IsLoaded(std::string_view kBundleName) {
  return AssetBundleManager::Instance()->GetLoadedAssetBundle(kBundleName);
}

static bool IsLoaded(PrefabType eType) {
  return AssetBundleManager::Instance()->GetLoadedAssetBundle(eType);
}

// ---------------------------------------------------------------- until the launcher takes over

void GameMain::OnStarted() {
  engine::Log::SetTerminal(false);
  IsGMConsole = false;
  if (IsForUIView) {
    m_bInitFinish = true;
    return;
  }

  UT_SystemInformation::Instance()->PreInit();
  UT_ReportManagerImpl::Instance()->Init();
  UT_ReportManagerImpl::Instance()->OnGameStart();
  UT_MemoryManager::Instance()->Init();
  GS_GameLog::RegisterLogHandler();
  UT_PerformanceSettings::Instance()->InitQualityConfig();
  RunTask(SetScreenResolution());

  if (m_kOBBDownload && !m_kOBBDownload->pro_DownloadCompleted()) {
    m_kOBBDownload->SetGameStartListner(engine::Bind<&GameMain::_startGameWithOBB>(this));
    m_kOBBDownload->CheckGoogleOBB();
  }
}

Task GameMain::SetScreenResolution() {
  engine::Screen& screen = engine::Screen::Current();
  const auto iWidth = static_cast<float>(screen.Width()), iHeight = static_cast<float>(screen.Height());
  const bool bLow = UT_PerformanceSettings::Instance()->CurrentQuality() == UT_Helper::LOW_QUALITY;
  const float fWidest = bLow ? 720 : 900;
  if (iWidth > fWidest)
    screen.SetSize(static_cast<int>(fWidest), static_cast<int>(iHeight / iWidth * fWidest));
  co_await engine::EndOfFrame();
}

void GameMain::_startGameWithOBB() {
  if (m_bGameStart) return;
  m_kUISystem_SceneLoader->SetActive(true);
  engine::Clock::SetTargetRate(35);
  engine::Screen::Current().SetMaySleep(false);
  RunTask(GameStart());
  m_bGameStart = true;
}

Task GameMain::GameStart() {
  Task texts = GS_GameStartLangauge::Instance()->Init();
  co_await texts;
  UT_ReportManagerImpl::Instance()->OnLoadAssets();
  GS_ProgressController::Instance()->ShowLauncherProgress();
  GS_ProgressController::Instance()->SetState(LauncherState::LS_GAME_START, 0, 0);
  co_await NextFrame();

  m_kStateMachine_GameAPP = Get<SM_Machine_Base>();
  if (!m_kStateMachine_GameAPP) {
    GS_GameLog::LogError("[GameMain.GameStart]::Can't find SM_Machine_Base in GameMain.");
    co_return;
  }
  m_kStateMachine_GameAPP->InitStateMachine();
  m_kStateMachine_GameAPP->StartMachine(engine::Clock::Now());
  LC_LuaManager::AsyncInitLua_1();
}

void GameMain::StartLauncher() {
  RunTask(AsyncStartLauncher());
}

Task GameMain::AsyncStartLauncher() {
  m_kLauncher = &Owner()->Add<Launcher>();
  Task launch = m_kLauncher->Init();
  co_await launch;
}

void GameMain::ClearLauncherCoroutine() {
  if (m_kLauncher) m_kLauncher->ClearCoroutine();
  GS_CDNManager::Instance()->ClearCoroutine();
}

float GameMain::GetMainProgress(float fProgress) const {
  return std::max(0.0f, 1 - GS_ProgressController::Instance()->GetMainProgress()) * fProgress;
}

// ---------------------------------------------------------------- while the launcher goes on

Task GameMain::InitGameStep1_1() {
  co_await NextFrame();
  _initAssets();
  UT_PrefabLoadingQueueManager::Instance()->Init();
  UT_PrefabPoolManager::Instance()->Init();

  co_await NextFrame();
  AD_AudioManager::Instance()->Init();
  LC_SemaphoreManager::Instance()->Init();
  LC_SceneManager::Instance()->Init();
  LC_GlobalActionManager::Instance()->Init();
  LC_UserInfoManager::Instance()->Init();

  co_await NextFrame();
  LC_ChatController::Instance()->Init();
  LC_AccountController::Instance()->Init();
  LC_LeagueIndependDataManager::Instance()->Init();
  LC_LeagueBoxManager::Instance()->Init();

  co_await NextFrame();
  NW_HandlerManager::Instance()->Init();
  m_bManagersStarted = true;
}

// ---------------------------------------------------------------- once the launcher is done

void GameMain::InitGameStep1() {
  GS_ProgressController::Instance()->SetState(LauncherState::LS_INIT_GAME_STEP_1, 1, GetMainProgress(0.25f),
                                              true);
  UT_SystemInformation::Instance()->Init();  // with the version after the update
  _initAssetBundles();
  InitGameStep2();
}

void GameMain::InitGameStep2() {
  RunTask(_doInit());
}

void GameMain::_initAssetBundles() {
  if (AssetBundleManager::UseAssetBundle) AssetBundleManager::Instance()->Init();
}

void GameMain::_addProgress(float fProgress) {
  GS_ProgressController::Instance()->SetState(LauncherState::LS_INIT_GAME_STEP_2, 0,
                                              GetMainProgress(fProgress), true);
}

Task GameMain::_doInit() {
  do co_await NextFrame();
  while (!m_bManagersStarted);

  m_kMainCamera->Owner()->SetActive(true);
  _addProgress(0.05f);
  engine::Scenes::Keep(*Owner());

  constexpr const char* shaders = "pt_shader.bd";
  while (!IsLoaded(shaders)) co_await NextFrame();
  if (const auto collection =
          AssetBundleManager::Instance()->LoadAsset<engine::ShaderCollection>(shaders, "GameShaderVariants"))
    collection->WarmUp();
  else
    GS_GameLog::LogError("shaderVariantCollection.WarmUp()  error!");
  co_await NextFrame();

  _addProgress(0.15f);
  while (!AB_BundleHelper::Instance()->IsBreakingBundleLoaded(UI_SpriteManager::BASE_NAME))
    co_await NextFrame();
  UI_SpriteManager::Instance()->Init();
  while (!IsLoaded(LC_WorldStaticObjectManager::m_kWorldDataPBBundleName)) co_await NextFrame();
  while (!IsLoaded(CityMaze::m_kCityMazeBundleName)) co_await NextFrame();
  co_await NextFrame();

  _addProgress(0.2f);
  while (!IsLoaded(PrefabType::PT_UI)) co_await NextFrame();
  while (!IsLoaded(PrefabType::PT_AUDIO)) co_await NextFrame();
  // The scripts' bundles were asked for with all the others. The tables belong to their loader until it ends,
  // and scripts could reach them.
  while (!LC_LuaManager::IsAsyncLoadFinish() || !LC_DBManager::Instance()->IsAsyncLoadFinish() ||
         AssetBundleManager::Instance()->IsOpening())
    co_await NextFrame();
  LC_LuaManager::Instance()->AsyncInitLua_3();
  UI_Manager::Instance()->Init();
  co_await NextFrame();

  _addProgress(0.25f);
  LC_DBHelper::Instance()->Init();
  LC_RecTutorialManager::Instance()->Init();
  LC_WorldManager::Instance()->Init();
  co_await NextFrame();

  LC_LuaManager::Instance()->CheckHotFix();
  _addProgress(0.5f);
  LC_BeginnerTutorialManager::Instance()->Init();
  UI_Helper::InitStatic();
  UI_TipManager::Instance()->Init();
  LC_HotRemindManager::Instance()->Init();
  const engine::Ref<Pv_SceneLoader> loader = m_kUISystem_SceneLoader->Get<Pv_SceneLoader>();
  RunTask(loader->PreloadScene("MainCity_02"));
  NW_NetworkManager::Instance()->Init();
  co_await NextFrame();

  _addProgress(0.75f);
  GS_ProgressController::Instance()->SetState(LauncherState::LS_LAUNCHER_FINISHED, 1, 1);
  m_kStateMachine_GameAPP->SetNextState(SM_Define::StateType_GameApp_Login);
  co_await NextFrame();

  m_kMainCamera = engine::Scenes::FindFirst<CA_GameCamera>();
  LC_SdkManager::Instance()->Init();
  co_await NextFrame();

  RD_GfxManager::Instance()->Init();
  UT_CustomFileUploadManager::Instance()->Init();
  AD_AudioManager::Instance()->PlayBGM("bgm_loding", 1);
  const std::shared_ptr<engine::SceneLoad> preload = loader->m_kSceneLoadOp;
  if (preload) preload->SetAllowActivation(true);
  while (preload && !preload->Done()) co_await NextFrame();
  m_bInitFinish = true;
  IsGMConsole = false;
}

void GameMain::PlayCGVideo() {
  UT_ReportManagerImpl::Instance()->OnCGStart();
  // First, so that it isn't shown again after a crash.
  engine::Preferences::Shared().SetText(SM_State_GameLogin::CG_PLAYED, "yes");
  engine::Preferences::Shared().Save();
  engine::PlayFullScreenFilm(UI_System_VideoPlayer::pro_VideoPath());
}
