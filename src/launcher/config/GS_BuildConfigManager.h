#pragma once

#include <string>
#include <string_view>

#include "engine/core/Singletons.h"
#include "engine/core/Task.h"
#include "launcher/config/GS_BuildConfig.h"

// Which build is installed, and which version its content has: in the package, and on the device once that
// was updated.
class GS_BuildConfigManager {
 public:
  static GS_BuildConfigManager* Instance() { return engine::PerGame<GS_BuildConfigManager>(); }

  // A copy that can't be read stays unread.
  engine::Task ReadPackgeBuildConfig();
  engine::Task ReadPersistBuildConfig();

  // Whether both copies were read and are of the same build.
  bool CheckBuildTime() const;
  // In memory only.
  void CopyPackageConfigToPersist();
  static void WriteBuidConfig(const std::string& kPath, std::string_view kTime, std::string_view kVersion);

  // Empty until a copy was read.
  std::string pro_LocalVersion() const;
  std::string pro_PackageVersion() const;

  static constexpr const char* FileName = "BuildConfig.txt";
  static std::string pro_PackageShortPath() { return "!/assets/"; }
  static std::string pro_PersistShortPath() { return "/PackageAssets/Android/Assets/"; }
  static std::string pro_PackageBuildConfigPath();
  static std::string pro_PersistBuildConfigPath();

  GS_BuildConfig m_kPackageBuildConfig;
  GS_BuildConfig m_kPersistBuildConfig;
};
