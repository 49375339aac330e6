#pragma once

#include <string>

#include "engine/core/OrderedMap.h"

// The settings of the file "ClientConfig.txt".
class GS_ClientConfigManager {
 public:
  static GS_ClientConfigManager* Instance() {
    static GS_ClientConfigManager instance;
    return &instance;
  }

  bool pro_ForceCloseMiniInfo() const { return IsTrue("ForceCloseMiniInfo"); }
  bool pro_ForceCloseDebug() const { return IsTrue("ForceCloseDebug"); }
  bool pro_ForceCloseMainFAQ() const { return IsTrue("ForceCloseMainFAQ"); }

 private:
  bool IsTrue(std::string_view key) const {
    const std::string* value = m_kSettings.Find(key);
    return value && *value == "true";
  }

  engine::OrderedMap<std::string, std::string> m_kSettings;
};
