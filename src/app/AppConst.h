#pragma once

#include <string>
#include <string_view>

// Fixed names of the client.
struct AppConst {
  static constexpr bool DebugMode = false;
  static constexpr bool UpdateMode = false;
  static constexpr int TimerInterval = 1;
  static constexpr int GameFrameRate = 30;
  static constexpr const char* AppName = "GameProject";
  static constexpr const char* LuaTempDir = "Lua/";
  static constexpr const char* AppPrefix = "GameProject_";
  static constexpr const char* ExtName = ".bd";
  static constexpr const char* AssetDir = "PackageAssets";
  static constexpr const char* WebUrl = "http://localhost:6688/";

  // The bundle of corrections to the client's code, which only ever comes with a hot update, and their
  // folder.
  static constexpr std::string_view m_kHotfixBundleFileName = "hotfix.bd";
  static constexpr const char* m_kHotfixCodeDir = "Hotfix/";

  static inline std::string UserId;
  static inline int SocketPort = 0;
  static inline std::string SocketAddress;

  // Where scripts lie; found once.
  static const std::string& FrameworkRoot();
  static const std::string& DataRoot();
};
