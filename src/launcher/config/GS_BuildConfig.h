#pragma once

#include <string>
#include <string_view>

// One copy of the file "BuildConfig.txt".
struct GS_BuildConfig {
  static constexpr const char* BUILD_TIME = "BuildTime";
  static constexpr const char* CLIENT_VERSION = "ClientVersion";

  void ReUse();
  void ReadConfig(std::string_view kConfig);

  bool m_bInit = false;  // a text was read
  std::string m_kSourceText;
  std::string m_kBuildTime;  // says which build it is; only compared
  std::string m_kClientVersion;
};
