#include "launcher/hotupdate/GS_HotUpdateFileLoader.h"

#include <filesystem>

#include "app/log/GS_GameLog.h"
#include "config/LC_DBManager.h"
#include "engine/assets/Bundle.h"
#include "engine/assets/TextAsset.h"
#include "engine/codecs/Text.h"
#include "engine/core/Clock.h"
#include "engine/net/HttpRequest.h"
#include "engine/platform/Files.h"
#include "launcher/bundles/Utility.h"
#include "launcher/hotupdate/GS_CDNManager.h"
#include "launcher/hotupdate/GS_ProgressController.h"

using engine::Clock;
using engine::Concat;
using engine::Files;

namespace {

constexpr float repeatInterval = 1.5f;  // seconds from attempt to attempt, at least
constexpr uint64_t maxDownloadSize = 512 << 20;

// A bundle that only brings one file: its text asset of the same name.
struct Wrapping {
  std::string bundle;
  const char* file;
  const char* missing;
};

const Wrapping* WrappingOf(std::string_view bundle) {
  static const Wrapping wrappings[] = {
      {engine::LowerCase(LC_DBManager::m_kDBBundleName), "GameLogicData.db3", "db3"},
      {"hodv_20922.bd", "clientProtocol.pb", "lua protocol"}};
  for (const Wrapping& each : wrappings)
    if (each.bundle == bundle) return &each;
  return nullptr;
}

bool Unwrap(const Wrapping& wrapping, const std::string& folder, const std::string& path) {
  const engine::Ref<engine::Bundle> bundle = engine::Bundle::Open(path);
  const engine::Ref<engine::TextAsset> asset =
      bundle ? bundle->Load<engine::TextAsset>(wrapping.bundle) : nullptr;
  const std::optional<std::string> content = asset ? std::optional(asset->Bytes()) : std::nullopt;
  if (bundle) bundle->Close(true);
  if (content)
    Files::Write(folder + "/" + wrapping.file, *content);
  else
    GS_GameLog::LogError(Concat("[GS_HotUpdateFileLoader._downloadHotUpdateFile]::Can not found ",
                                wrapping.missing, " bundle file,path=", path));
  return content.has_value();
}

// "pt_ui.bd" waits as "pt_ui_temp.bd.new": the next start deletes it if the program is killed meanwhile.
std::string TemporaryName(const std::string& name) {
  const std::filesystem::path path(name);
  return Concat((path.parent_path() / path.stem()).string(), "_temp", path.extension().string(), ".new");
}

}  // namespace

GS_HotUpdateFileLoader::GS_HotUpdateFileLoader(std::string kURL, GS_DownloadFile kFile,
                                               std::chrono::milliseconds timeOut)
    : m_kURL(std::move(kURL)), m_kFile(std::move(kFile)), m_kTimeOut(timeOut) {}

float GS_HotUpdateFileLoader::Progress() const {
  return m_kHttpRequest ? m_kHttpRequest->Progress() : 0;
}

uint64_t GS_HotUpdateFileLoader::pro_DownLoadedSize() const {
  if (m_bFinished || Progress() >= 1) return m_kFile.m_ulFileSize;
  return static_cast<uint64_t>(Progress() * static_cast<float>(m_kFile.m_ulFileSize));
}

engine::Task GS_HotUpdateFileLoader::Request() {
  m_iRepeated = 0;
  m_eFailure = GS_ProgressController::Failure::DamagedFiles;
  if (_hasSafeName()) {
    m_bFinished = _checkBundleExist();
    if (m_bFinished) co_return;
    do {
      engine::Task attempt = _downloadHotUpdateFile();
      co_await attempt;
      do co_await engine::Seconds(0.2f);
      while (_mayTryAgain() && Clock::Real() - m_fStartDownloadTime <= repeatInterval);
    } while (_mayTryAgain());
  }
  if (m_bFinished) co_return;

  if (m_eState == CONNECT_STATUS::CS_CONNECT_FAILURE) {
    m_eFailure = GS_ProgressController::Failure::SlowNetwork;
    GS_GameLog::LogError("[GS_HotUpdateFileLoader.Request]::Download hotupdate file failure,time out.");
    GS_ProgressController::Instance()->SetConnectState(
        GS_ProgressController::NetworkState::NS_CONNECT_TIME_OUT);
  } else {
    GS_GameLog::LogError("[GS_HotUpdateFileLoader.Request]::Download hotupdate file failure,return error.");
    GS_ProgressController::Instance()->m_eCurrentState =
        GS_ProgressController::LauncherState::LS_FILE_MD5_ERROR;
  }
}

bool GS_HotUpdateFileLoader::_mayTryAgain() const {
  return m_eState == CONNECT_STATUS::CS_CONNECT_FAILURE && m_iRepeated < REPEATED_COUNT;
}

// The name comes from the server, and becomes a path.
bool GS_HotUpdateFileLoader::_hasSafeName() const {
  const std::string& name = m_kFile.m_kBundleName;
  if (Files::StaysInside(name) && name.find('\\') == name.npos && !name.ends_with('/')) return true;
  GS_GameLog::LogError(Concat("[GS_HotUpdateFileLoader.Request]::Refused hotupdate file,bundle name=", name));
  return false;
}

// What is wrapped is stored under another name, so it can't be compared.
bool GS_HotUpdateFileLoader::_checkBundleExist() const {
  const std::string path =
      Files::Join(GS_CDNManager::pro_HotUpdateBundlePersistPath(), m_kFile.m_kBundleName);
  return !WrappingOf(m_kFile.m_kBundleName) && Files::Exists(path) &&
         GS_CDNManager::Md5Sum(Files::Read(path)) == m_kFile.m_kFileMD5Code;
}

engine::Task GS_HotUpdateFileLoader::_downloadHotUpdateFile() {
  constexpr const char* function = "[GS_HotUpdateFileLoader._downloadHotUpdateFile]::";
  ++m_iRepeated;
  m_eState = CONNECT_STATUS::CS_CONNECTING;
  m_fStartDownloadTime = Clock::Real();
  m_kHttpRequest = engine::HttpRequest::Get(m_kURL);
  m_kHttpRequest->options.timeout = std::chrono::milliseconds(0);
  m_kHttpRequest->options.stallTimeout = m_kTimeOut;
  m_kHttpRequest->options.largestBody = maxDownloadSize;  // the list's size may be wrong
  m_kHttpRequest->Send();
  co_await m_kHttpRequest;

  if (!m_kHttpRequest->Succeeded()) {
    GS_GameLog::LogError(
        Concat(function, "Download hot update file error,error code=", m_kHttpRequest->ErrorText()));
    m_eState = CONNECT_STATUS::CS_CONNECT_FAILURE;
    co_return;
  }
  const std::string& bytes = m_kHttpRequest->Response()->body;
  const std::string md5 = GS_CDNManager::Md5Sum(bytes);
  m_eState = CONNECT_STATUS::CS_CONNECT_RETURN_ERROR;
  if (md5 != m_kFile.m_kFileMD5Code) {
    GS_GameLog::LogError(
        Concat(function, "Download hot update file md5 check error,bundle name=", m_kFile.m_kBundleName,
               "|download file md5=", md5, "|config md5=", m_kFile.m_kFileMD5Code));
  } else if (_store(bytes)) {
    m_eState = CONNECT_STATUS::CS_CONNECT_RETURN_SUCCESS;
    m_bFinished = true;
  }
  m_kHttpRequest->Release();
}

bool GS_HotUpdateFileLoader::_store(std::string_view kBytes) {
  const std::string folder = GS_CDNManager::pro_HotUpdateBundlePersistPath();
  const std::string target = Files::Join(folder, m_kFile.m_kBundleName);
  const std::string temporary = TemporaryName(target), bundle = target + ".new";
  const Wrapping* wrapping = WrappingOf(m_kFile.m_kBundleName);
  bool isStored = false;
  try {
    Files::CreateFolder(target.substr(0, target.rfind('/')));
    Files::Write(temporary, kBytes);
    isStored = AssetBundles::Utility::DecompressBrotli(temporary, bundle, true) &&
               (!wrapping || Unwrap(*wrapping, folder, bundle));
    if (isStored && !wrapping) Files::Move(bundle, target);
  } catch (const std::system_error& error) {
    GS_GameLog::LogError(Concat("[GS_HotUpdateFileLoader._store]::", error.what()));
    m_eFailure = GS_ProgressController::Failure::NoRoom;
  }
  Files::Delete(temporary);
  Files::Delete(bundle);
  return isStored;
}
