#include "launcher/hotupdate/GS_CDNManager.h"

#include <algorithm>

#include "app/log/GS_GameLog.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/net/HttpRequest.h"
#include "engine/platform/Files.h"
#include "launcher/config/GS_BuildConfigManager.h"
#include "launcher/config/GS_ClientConfigManager.h"
#include "launcher/hotupdate/GS_ProgressController.h"
#include "launcher/hotupdate/GS_Utility.h"
#include "launcher/telemetry/UT_ReportManagerImpl.h"
#include "util/UT_Helper.h"

using engine::Clock;
using engine::Concat;
using engine::Task;
using LauncherState = GS_ProgressController::LauncherState;
using NetworkState = GS_ProgressController::NetworkState;

namespace {

constexpr float repeatInterval = 1;  // seconds from one attempt at the list to the next, at least

GS_ProgressController& Progress() {
  return *GS_ProgressController::Instance();
}

void ReportTime(FunnelDataType type, const char* tag, double since) {
  UT_ReportManagerImpl::Instance()->ReportCommonData(
      type, tag, static_cast<float>(std::max(0.0, Clock::Real() - since)), "0", "0");
}

// What an update that was killed has left.
void DeleteUnfinishedFiles() {
  const std::string folder = GS_CDNManager::pro_HotUpdateBundlePersistPath();
  try {
    if (engine::Files::FolderExists(folder)) engine::Files::DeleteUnfinished(folder);
  } catch (const std::system_error& error) {
    GS_GameLog::LogError(Concat("[GS_CDNManager.Init]::", error.what()));
  }
}

}  // namespace

// ---------------------------------------------------------------- the check

Task GS_CDNManager::Init(std::string kURL) {
  Progress().SetState(LauncherState::LS_START_CONNECT_CDN, 0, 0.05f);
  m_kCDN_URL = std::move(kURL);
  if (m_kCDN_URL.empty()) {
    GS_GameLog::LogError("[GS_CDNManager.Init]::Invalid CDN URL,the cdn url is null or empty.");
    co_return;
  }
  m_fStartTime = Clock::Real();
  m_kListConfig.ReUse();
  m_kLoaderList.clear();
  DeleteUnfinishedFiles();
  Progress().SetProgress(1, 0.055f);
  Progress().SetState(LauncherState::LS_DOWNLOAD_CDN_UPDATE, 0, 0.055f);
  ReportTime(FunnelDataType::FDT_DOWNLOAD_UPDATE_TXT_USE_TIME, "DownloadUpdateTxtUseTime", m_fStartTime);
  Progress().SetState(LauncherState::LS_START_CONNECT_CDN, 0, 0.075f);
  if (m_kUpdateConfig.pro_ForceUpdate()) {
    Progress().SetState(LauncherState::LS_NEED_FORCE_UPDATE, 0, 0.075f);
    co_return;
  }

  if (m_kUpdateConfig.m_bUseRemoteClientConfig) {
    Task read = GS_ClientConfigManager::Instance()->ReadRemoteClientConfig(pro_RemoteClientConfigPath());
    co_await read;
    if (Progress().HasNetworkFailed()) co_return;
  }

  const std::string installed = GS_BuildConfigManager::Instance()->pro_LocalVersion();
  if (UT_Helper::ParseVersionText(installed) >= UT_Helper::ParseVersionText(m_kUpdateConfig.m_kRemoteVersion))
    co_return;

  m_fStartTime = Clock::Real();
  Progress().SetState(LauncherState::LS_DOWNLOAD_CDN_HOT_UPDATE_LIST, 0, 0.08f);
  Task list = _downloadHotUpdateList();
  co_await list;
  ReportTime(FunnelDataType::FDT_DOWNLOAD_HOT_FIX_LIST_USE_TIME, "DownloadHotFixListUseTime", m_fStartTime);
  if (Progress().HasNetworkFailed()) co_return;
  Progress().SetState(LauncherState::LS_CONFIRM_HOTUPDATE, 1, 0.15f);
  Progress().ShowConfirm(LauncherState::LS_CONFIRM_HOTUPDATE,
                         engine::Bind<&GS_CDNManager::_confirmHotUpdate>(this),
                         {GS_Utility::GetFileSizeStr(m_kListConfig.m_ulTotalSize)});
}

std::string GS_CDNManager::_remotePath(std::string_view kName) const {
  return Concat(m_kCDN_URL, "/", m_kUpdateConfig.m_kRemoteVersion, "/", kName);
}

Task GS_CDNManager::_downloadHotUpdateList() {
  m_iDownloadListRepeated = 0;
  do {
    Task attempt = _requestDownloadUpdateList();
    co_await attempt;
    do co_await engine::Seconds(0.2f);
    while (_mayTryAgain() && Clock::Real() - m_fDownloadListTime <= repeatInterval);
  } while (_mayTryAgain());
  if (m_eList_State == CONNECT_STATUS::CS_CONNECT_RETURN_SUCCESS) co_return;

  const bool hasAnswer = m_eList_State == CONNECT_STATUS::CS_CONNECT_RETURN_ERROR;
  GS_GameLog::LogError(
      Concat("[GS_CDNManager._downloadHotUpdateList]::Request remote 'list.txt' config failure,",
             hasAnswer ? "return error." : "time out."));
  Progress().SetConnectState(hasAnswer ? NetworkState::NS_CONNECT_TIME_OUT : NetworkState::NS_CONNECT_ERROR);
}

bool GS_CDNManager::_mayTryAgain() const {
  return m_eList_State == CONNECT_STATUS::CS_CONNECT_FAILURE && m_iDownloadListRepeated < REPEATED_COUNT;
}

Task GS_CDNManager::_requestDownloadUpdateList() {
  ++m_iDownloadListRepeated;
  m_eList_State = CONNECT_STATUS::CS_CONNECTING;
  m_fDownloadListTime = Clock::Real();
  const auto request = engine::HttpRequest::Get(pro_RemoteHotUpdateListPath());
  request->options = {
      .cache = false, .keepAlive = false, .timeout = std::chrono::seconds(30), .largestBody = 1 << 20};
  request->Send();
  co_await request;

  const std::shared_ptr<const engine::HttpResponse> response = request->Response();
  if (!request->Succeeded()) {
    GS_GameLog::LogError(
        Concat("[GS_CDNManager._downloadHotUpdateList]::Download CDN hot update file 'list.txt' Error!!! CDN "
               "Path=",
               request->Address(), "|error msg=", response ? response->message : ""));
    m_eList_State = CONNECT_STATUS::CS_CONNECT_FAILURE;
  } else if (response->body.empty()) {
    GS_GameLog::LogError(
        "[GS_CDNManager._downloadHotUpdateList]::The CDN hot update file 'list.txt' download failure because "
        "content is null or empty.");
    m_eList_State = CONNECT_STATUS::CS_CONNECT_RETURN_ERROR;
  } else {
    m_kListConfig.ReadConfig(response->body);
    m_eList_State = CONNECT_STATUS::CS_CONNECT_RETURN_SUCCESS;
  }
}

// ---------------------------------------------------------------- the update

void GS_CDNManager::_confirmHotUpdate(bool bConfirm) {
  if (!bConfirm || Progress().m_eCurrentState != LauncherState::LS_CONFIRM_HOTUPDATE) return;
  m_fStartDownloadHotFixBundleTime = Clock::Real();
  _startHotUpdate();
}

void GS_CDNManager::_startHotUpdate() {
  Progress().SetConnectState(NetworkState::NS_CONNECTING);  // after a failure
  Progress().SetState(LauncherState::LS_START_DOWNLOAD_HOT_UPDATE, 0, 0.15f);
  RunTask(_downLoadHotUpdate());
}

Task GS_CDNManager::_downLoadHotUpdate() {
  if (m_kLoaderList.empty()) _initLoader();
  for (const engine::Owned<GS_HotUpdateFileLoader>& loader : m_kLoaderList) {
    if (loader->pro_Finished()) continue;  // by an earlier attempt
    Progress().SetCurStepProgress(0);
    Task request = loader->Request();
    co_await request;
  }
  const auto failed =
      std::ranges::find(m_kLoaderList, false, [](const auto& each) { return each->pro_Finished(); });
  if (failed != m_kLoaderList.end()) {
    GS_GameLog::LogError("[GS_CDNManager._downLoadHotUpdate]::Download HotUpdate File Failure.");
    _tellFailure((*failed)->pro_Failure());
    co_return;
  }

  Progress().SetState(LauncherState::LS_DOWNLOAD_HOT_UPDATE_FINISHED, 0, 0.05f, true);
  co_await engine::Seconds(0.2f);
  // All in one frame: the next state lets the launcher go on, and set states of its own.
  try {
    _writeBuildTimeToLocal();
  } catch (const std::system_error& error) {
    GS_GameLog::LogError(Concat("[GS_CDNManager._downLoadHotUpdate]::", error.what()));
    _tellFailure(GS_ProgressController::Failure::NoRoom);
    co_return;
  }
  ReportTime(FunnelDataType::FDT_DOWNLOAD_HOT_FIX_BUNDLE_USE_TIME, "DownloadHotFixBundleUseTime",
             m_fStartDownloadHotFixBundleTime);
  Progress().SetState(LauncherState::LS_CDN_FINISHED, 1, 0.05f, true);
}

// The launcher waits until the player tries again.
void GS_CDNManager::_tellFailure(GS_ProgressController::Failure eReason) {
  Progress().ShowFailure(eReason, false, {this, [this](bool) { _startHotUpdate(); }});
}

void GS_CDNManager::_initLoader() {
  for (const GS_DownloadFile& file : m_kListConfig.m_kFileList)
    m_kLoaderList.emplace_back(new GS_HotUpdateFileLoader(_remotePath(file.m_kBundleName), file));
}

void GS_CDNManager::_writeBuildTimeToLocal() {
  GS_BuildConfigManager& build = *GS_BuildConfigManager::Instance();
  const std::string& version = m_kUpdateConfig.m_kRemoteVersion;
  GS_BuildConfigManager::WriteBuidConfig(GS_BuildConfigManager::pro_PersistBuildConfigPath(),
                                         build.m_kPackageBuildConfig.m_kBuildTime, version);
  build.m_kPersistBuildConfig.m_kClientVersion = version;
  LC_DBManager::Instance()->DropTables();  // of the version before, if the program was running already
  Progress().SetState(LauncherState::LS_WRITE_BUILD_CONFIG_TO_LOCAL, 0, 0.9f);
  Progress().SetState(LauncherState::LS_WRITE_BUILD_CONFIG_TO_LOCAL_FINISHED, 1, 0.9f);
  Progress().SetClientVersion(build.pro_LocalVersion());
}

void GS_CDNManager::OnStep() {
  const LauncherState state = Progress().m_eCurrentState;
  if (state != LauncherState::LS_START_DOWNLOAD_HOT_UPDATE &&
      state != LauncherState::LS_DOWNLOADING_HOT_UPDATE)
    return;
  uint64_t downloaded = 0;
  float step = 1;
  for (const engine::Owned<GS_HotUpdateFileLoader>& loader : m_kLoaderList) {
    downloaded += loader->pro_DownLoadedSize();
    if (!loader->pro_Finished() && loader->Progress() < 1) step = loader->Progress();
  }
  const uint64_t total = m_kListConfig.m_ulTotalSize;
  const float fraction = total ? static_cast<float>(downloaded) / static_cast<float>(total) : 0;
  Progress().SetState(LauncherState::LS_DOWNLOADING_HOT_UPDATE, step, 0.15f + 0.5f * fraction, false,
                      {engine::ToText(downloaded), engine::ToText(total)});
}

void Describe(engine::Class<GS_CDNManager>& type) {
  type.Base<engine::Behaviour>();
}
