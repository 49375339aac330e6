#include "launcher/hotupdate/GS_GameInitialization.h"

GS_GameInitialization* GS_GameInitialization::Instance() {
  static GS_GameInitialization instance;
  return &instance;
}

static engine::Task Fetch() {
  co_return;
}

engine::Task GS_GameInitialization::ReadConfig(float /*fStartTime*/) {
  return Fetch();
}

std::string GS_GameInitialization::TryGetValue(std::string_view kKey) const {
  const std::string* value = m_kConfigMap.Find(kKey);
  return value ? *value : "";
}

std::string GS_GameInitialization::pro_BundleIdentifier() const {
  const std::string* value = m_kConfigMap.Find("BundleIdentifier");
  return value ? *value : BuildVersion::pro_PackageName();
}
