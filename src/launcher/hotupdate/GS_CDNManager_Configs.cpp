// What the content server's files say of updates.
#include "app/log/GS_GameLog.h"
#include "engine/codecs/Text.h"
#include "launcher/config/GS_BuildConfigManager.h"
#include "launcher/hotupdate/GS_CDNManager.h"
#include "util/UT_Helper.h"

void GS_CDNManager::UpdateConfig::ReadConfig(std::string_view key, std::string_view value) {
  if (key == "RemoteVersion") m_kRemoteVersion = value;
  if (key == "UseRemoteClientConfig") m_bUseRemoteClientConfig = engine::LowerCase(value) == "true";
  if (key == "ForeUpdateVersion") m_kForceUpdateVersion = value;
}

bool GS_CDNManager::UpdateConfig::pro_ForceUpdate() const {
  const GS_BuildConfigManager& build = *GS_BuildConfigManager::Instance();
  std::string installed = build.pro_LocalVersion();
  if (installed.empty()) installed = build.pro_PackageVersion();
  if (installed.empty())
    GS_GameLog::LogError(
        "[UpdateConfig::pro_ForceUpdate] Get force update state error,the package version and local version "
        "are empty.");
  return !m_kForceUpdateVersion.empty() &&
         UT_Helper::ParseVersionText(installed) < UT_Helper::ParseVersionText(m_kForceUpdateVersion);
}

void GS_CDNManager::HotUpdateListConfig::ReadConfig(std::string_view kText) {
  const std::string text = engine::ReplaceAll(kText, "\r", "");
  for (const std::string_view line : engine::Split(text, '\n')) {
    if (line.empty()) continue;
    GS_DownloadFile& file = m_kFileList.emplace_back();
    file.ReadConfig(line);
    m_ulTotalSize += file.m_ulFileSize;
  }
}
