#include "launcher/config/GS_ClientConfigManager.h"
#include "util/UT_Helper.h"

bool UT_Helper::ForceCloseMiniInfo() {
  const GS_ClientConfigManager* config = GS_ClientConfigManager::Instance();
  return config && config->pro_ForceCloseMiniInfo();
}

bool UT_Helper::ForceCloseDebug() {
  const GS_ClientConfigManager* config = GS_ClientConfigManager::Instance();
  return config && config->pro_ForceCloseDebug();
}

bool UT_Helper::ForceCloseMainFAQ() {
  const GS_ClientConfigManager* config = GS_ClientConfigManager::Instance();
  return config && config->pro_ForceCloseMainFAQ();
}
