#include "launcher/config/GS_BuildConfigManager.h"

#include "app/log/GS_GameLog.h"
#include "engine/codecs/Text.h"
#include "engine/net/HttpRequest.h"
#include "engine/platform/Files.h"
#include "engine/platform/Folders.h"

namespace {

engine::Task Read(GS_BuildConfig* config, std::string address) {
  const std::shared_ptr<engine::HttpRequest> request = engine::StartWebRequest(address);
  co_await request;
  if (!request->Succeeded()) co_return;
  config->ReUse();
  config->ReadConfig(request->Response()->body);
}

}  // namespace

engine::Task GS_BuildConfigManager::ReadPackgeBuildConfig() {
  return Read(&m_kPackageBuildConfig, pro_PackageBuildConfigPath());
}

engine::Task GS_BuildConfigManager::ReadPersistBuildConfig() {
  return Read(&m_kPersistBuildConfig, "file://" + pro_PersistBuildConfigPath());
}

bool GS_BuildConfigManager::CheckBuildTime() const {
  if (m_kPersistBuildConfig.m_bInit && m_kPackageBuildConfig.m_bInit)
    return m_kPersistBuildConfig.m_kBuildTime == m_kPackageBuildConfig.m_kBuildTime;
  GS_GameLog::LogError(engine::Concat(
      "[GS_BuildConfigManager.CheckBuildTime]::BuildConfig not init.persist=", m_kPersistBuildConfig.m_bInit,
      "|package=", m_kPackageBuildConfig.m_bInit));
  return false;
}

void GS_BuildConfigManager::CopyPackageConfigToPersist() {
  if (!m_kPackageBuildConfig.m_bInit) return;
  m_kPersistBuildConfig = {};
  m_kPersistBuildConfig.ReadConfig(m_kPackageBuildConfig.m_kSourceText);
}

void GS_BuildConfigManager::WriteBuidConfig(const std::string& kPath, std::string_view kTime,
                                            std::string_view kVersion) {
  engine::Files::Write(kPath, engine::Concat(GS_BuildConfig::BUILD_TIME, "=", kTime, "\n",
                                             GS_BuildConfig::CLIENT_VERSION, "=", kVersion));
}

std::string GS_BuildConfigManager::pro_LocalVersion() const {
  return m_kPersistBuildConfig.m_bInit ? m_kPersistBuildConfig.m_kClientVersion : pro_PackageVersion();
}

std::string GS_BuildConfigManager::pro_PackageVersion() const {
  return m_kPackageBuildConfig.m_bInit ? m_kPackageBuildConfig.m_kClientVersion : "";
}

std::string GS_BuildConfigManager::pro_PackageBuildConfigPath() {
  return engine::Folders::Current().PackageAddress(FileName);
}

std::string GS_BuildConfigManager::pro_PersistBuildConfigPath() {
  return engine::Folders::Current().Persistent() + pro_PersistShortPath() + FileName;
}
