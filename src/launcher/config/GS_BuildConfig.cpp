#include "launcher/config/GS_BuildConfig.h"

#include "launcher/config/KeyValueText.h"

void GS_BuildConfig::ReUse() {
  m_bInit = false;
  m_kBuildTime.clear();
  m_kClientVersion.clear();
}

void GS_BuildConfig::ReadConfig(std::string_view kConfig) {
  m_kSourceText = kConfig;
  ReadKeyValues(m_kSourceText,
                "[GS_BuildConfigManager.ReadConfig]::", [this](std::string_view key, std::string_view value) {
                  if (key == BUILD_TIME) m_kBuildTime = value;
                  if (key == CLIENT_VERSION) m_kClientVersion = value;
                });
  m_bInit = true;
}
