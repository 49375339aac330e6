/*
 * Brings the launcher from its first configuration read to the start of the game. Init reads the
 * build and client configurations in turn, waits for the content check and then runs
 * _launcherStep2, which copies files out of the package, starts the database and hands over to
 * GameMain. If the progress controller is paused after the check, Init ends early and OnStep
 * starts the second half once the pause is over. Tasks begun through StartCast share one list, by
 * which ClearCoroutine stops them.
 */
#include "launcher/Launcher.h"

#include <algorithm>

#include "app/GameMain.h"
#include "app/helpers/Util.h"
#include "app/log/GS_GameLog.h"
#include "app/lua/LC_LuaManager.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/net/HttpRequest.h"
#include "engine/platform/Files.h"
#include "engine/platform/Folders.h"
#include "engine/platform/Preferences.h"
#include "launcher/config/GS_BuildConfigManager.h"
#include "launcher/config/GS_ClientConfigManager.h"
#include "launcher/hotupdate/GS_CDNManager.h"
#include "launcher/hotupdate/GS_GameInitialization.h"
#include "launcher/hotupdate/GS_ProgressController.h"
#include "launcher/telemetry/UT_ReportManagerImpl.h"
#include "net/accounts/LC_AccountController.h"

using engine::Concat;
using engine::Files;
using engine::Preferences;
using engine::Task;
using engine::TaskHandle;
using LauncherState = GS_ProgressController::LauncherState;

// A preference: "Done" once everything was copied out of the package.
static constexpr const char* saveLuaBundle = "SaveLuaBundle";

Task Launcher::Init() {
  GS_ProgressController& progress = *GS_ProgressController::Instance();
  GS_BuildConfigManager& build = *GS_BuildConfigManager::Instance();
  GS_ClientConfigManager& settings = *GS_ClientConfigManager::Instance();
  m_fLauncherStartTime = engine::Clock::Real();

  progress.SetState(LauncherState::LS_CHECK_BUILD_TIME, 0, 0);
  // _checkBuild has to end first, since it may clear the folder from which the persistent client
  // configuration is read below.
  const TaskHandle check = StartCast(_checkBuild());
  co_await check;

  progress.SetClientVersion(build.pro_LocalVersion());
  GS_GameLog::Log("[Launcher.Init]::Local client version=" + build.pro_LocalVersion());
  progress.SetState(LauncherState::LS_READ_PACKAGE_CONFIG, 0, 0.025f);
  // A configuration already on the device goes before the one in the package.
  const bool bPersist = Files::Exists(GS_ClientConfigManager::pro_PersistClientConfigPath());
  const TaskHandle read =
      StartCast(bPersist ? settings.ReadPersistClientConfig() : settings.ReadPackageClientConfig());
  co_await read;

  progress.SetProgress(1, 0.05f);
  LC_LuaManager::AsyncInitLua_1();
  const TaskHandle initialization =
      StartCast(GS_GameInitialization::Instance()->ReadConfig(engine::Clock::Real()));
  co_await initialization;
  GS_GameLog::Log("[Launcher.Init]::BundleIdentifier=" +
                  GS_GameInitialization::Instance()->pro_BundleIdentifier());

  const std::string kUrl = settings.por_CDN_URL();
  // Init ends here without setting m_bInitFinished, so OnStep isn't told to go on either.
  if (kUrl.empty()) {
    GS_GameLog::LogError("[Launcher.Init]::Invalid CDN URL,the cdn url is null or empty.");
    co_return;
  }
  GS_GameLog::Log("[Launcher.Init]:GameMain.Instance.InitGameStep1_1()");
  // Not awaited: this step of the game runs alongside the content check.
  StartCast(GameMain::Instance()->InitGameStep1_1());
  GS_GameLog::Log("[Launcher.Init]::Local CDN URL:" + kUrl);
  const TaskHandle update = StartCast(GS_CDNManager::Instance()->Init(kUrl));
  co_await update;

  if (progress.PauseLauncher()) {
    // From here OnStep watches for the end of the pause.
    m_bInitFinished = true;
    co_return;
  }
  Task rest = _launcherStep2();
  co_await rest;
}

// What an older package has left on the device is deleted.
Task Launcher::_checkBuild() {
  GS_BuildConfigManager& build = *GS_BuildConfigManager::Instance();
  const std::string kPersistPath = GS_BuildConfigManager::pro_PersistBuildConfigPath();
  Task package = build.ReadPackgeBuildConfig();
  co_await package;
  GS_ProgressController::Instance()->SetProgress(1, 0.025f);

  if (Files::Exists(kPersistPath)) {
    Task persist = build.ReadPersistBuildConfig();
    co_await persist;
    const std::string& kDataPath = engine::Folders::Current().Persistent();
    // A package that can't be read is no newer one.
    if (!build.CheckBuildTime() && build.m_kPackageBuildConfig.m_bInit && Files::FolderExists(kDataPath)) {
      // Reached only when the device has a build configuration, CheckBuildTime returns false and
      // the package's own configuration was read.
      GS_CDNManager::ClearDirectory(kDataPath, kPersistPath);
      // "Done" no longer holds once the folder has been cleared, so the mark is withdrawn together
      // with the sign-ins.
      Preferences::Shared().SetText(saveLuaBundle, "");
      LC_SdkManager::Instance()->ForgetGoogleToken();
      LC_AccountController::Instance()->SignOutAll();
    }
  }
  // Asked afresh after the clean-up. On a first start the file is missing as well, and the
  // package's copy is then put in place.
  if (Files::Exists(kPersistPath)) co_return;
  GS_GameLog::Log("[Launcher.Init]::Copy Package 'BuildConfig'To Persist path=" + kPersistPath);
  Task copy = _copyFile(kPersistPath, GS_BuildConfigManager::FileName);
  co_await copy;
  build.CopyPackageConfigToPersist();
}

Task Launcher::_launcherStep2() {
  // The time runs from the start of Init, so it includes any pause before this step. It is never
  // reported as negative.
  UT_ReportManagerImpl::Instance()->ReportCommonData(
      FunnelDataType::FDT_LAUNCHER_START_USE_TIME, "LauncherUseTime",
      static_cast<float>(std::max(0.0, engine::Clock::Real() - m_fLauncherStartTime)), "0", "0");
  GS_ProgressController::Instance()->SetState(LauncherState::LS_INIT_GAME_STEP_1, 0,
                                              GameMain::Instance()->GetMainProgress(0.25f), true);
  co_await engine::NextFrame();

  // At every start: the last one may have been killed after it had deleted them.
  do {
    // Each round tries all the files again, but _copyFile skips those that are already there, so a
    // retry costs only what is missing.
    Task copies = _copyFiles();
    co_await copies;
    if (!m_bNoRoom) break;
    // Without the copies the game reads the package's own files.
    m_kTryAgain.reset();
    // The old answer is cleared before the question is shown, so the loop below waits for a new
    // one. True copies again, false goes on without the copies.
    GS_ProgressController::Instance()->ShowFailure(GS_ProgressController::Failure::NoRoom, true,
                                                   {this, [this](bool bAgain) { m_kTryAgain = bAgain; }});
    while (!m_kTryAgain) co_await engine::NextFrame();
  } while (*m_kTryAgain);
  _ssyncInitManager();
  co_await engine::NextFrame();
  // A file that couldn't be read from the package also prevents the mark, though it raises no
  // question to the player.
  if (m_bAllCopied) Preferences::Shared().SetText(saveLuaBundle, "Done");
  GameMain::Instance()->InitGameStep1();
}

void Launcher::OnStep() {
  // Waits until Init has stopped at a pause and that pause is over. m_bInitGame then keeps later
  // frames from starting the second half again, until UnInit resets both flags.
  if (!m_bInitFinished || m_bInitGame || GS_ProgressController::Instance()->PauseLauncher()) return;
  StartCast(_launcherStep2());
  m_bInitGame = true;
}

Task Launcher::_copyFiles() {
  const std::string kFolder =
      engine::Folders::Current().Persistent() + GS_BuildConfigManager::pro_PersistShortPath();
  const std::string kSchema = "lua/clientProtocol.pb";
  // Both flags describe one round only, so they are reset before each; otherwise a successful
  // retry would still count as failed.
  m_bAllCopied = true;
  m_bNoRoom = false;
  for (const std::string kFile : {GS_ClientConfigManager::FileName, "GameData/GameLogicData.db3"}) {
    // The joined path is a temporary that is gone after this statement while the copy still runs,
    // which is why _copyFile takes its strings by value.
    const TaskHandle copy = StartCast(_copyFile(kFolder + kFile, kFile));
    co_await copy;
  }
  // The schema goes below Util::DataPath() and not into the folder of the other two.
  const TaskHandle copy = StartCast(_copyFile(Util::DataPath() + kSchema, kSchema));
  co_await copy;
}

// From the package, unless the file is there.
Task Launcher::_copyFile(std::string kTarget, std::string kSource) {
  if (Files::Exists(kTarget)) co_return;
  const std::shared_ptr<engine::HttpRequest> request =
      engine::StartWebRequest(engine::Folders::Current().PackageAddress(kSource));
  co_await request;
  std::string kError;
  if (request->Succeeded()) {
    try {
      // Everything before the last slash is the folder: ".../lua/clientProtocol.pb" needs
      // ".../lua".
      Files::CreateFolder(kTarget.substr(0, kTarget.rfind('/')));
      Files::Write(kTarget, request->Response()->body);
    } catch (const std::exception& error) {
      kError = error.what();
      // Any exception from creating the folder or writing the file counts as a lack of room and
      // leads to the question in _launcherStep2.
      m_bNoRoom = true;
    }
  } else {
    kError = request->ErrorText();
  }
  if (kError.empty()) co_return;
  m_bAllCopied = false;
  GS_GameLog::LogError(Concat("[Launcher.CopyFile]::SourcePath=", kTarget, "|ErrorMessage=", kError));
}

void Launcher::_ssyncInitManager() {
  // Set before the two calls below, so that the folder is known when the database manager starts.
  LC_DBManager::m_kHotUpdateFolder = GS_CDNManager::pro_HotUpdateBundlePersistPath();
  LC_DBManager::Instance()->InitFromHotFix();
  LC_DBManager::Instance()->InitAsync();
}

TaskHandle Launcher::StartCast(Task routine) {
  return UT_CoroutineManager::Instance()->StartCast(std::move(routine), m_kCoroutineList);
}

void Launcher::ClearCoroutine() {
  for (const TaskHandle& routine : m_kCoroutineList) UT_CoroutineManager::Instance()->StopTask(routine);
  m_kCoroutineList.clear();
}

void Describe(engine::Class<Launcher>& type) {
  type.Base<engine::Behaviour>();
}
