#pragma once

#include <string>

// What is known about this build.
class GS_BuildConfigManager {
 public:
  static GS_BuildConfigManager* Instance() {
    static GS_BuildConfigManager instance;
    return &instance;
  }

  // Empty until the configuration was read.
  const std::string& pro_LocalVersion() const { return m_kLocalVersion; }

 private:
  std::string m_kLocalVersion;
};
