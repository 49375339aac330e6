// The file operations that the launcher and its neighbours share.
#include <filesystem>

#include "app/log/GS_GameLog.h"
#include "engine/codecs/Hash.h"
#include "engine/codecs/Text.h"
#include "engine/platform/Files.h"
#include "engine/platform/Folders.h"
#include "launcher/hotupdate/GS_CDNManager.h"

using engine::Files;

namespace {

void Report(const std::exception& error) {
  GS_GameLog::LogError(engine::Concat("[GS_CDNManager.WriteFile]::", error.what()));
}

void DeleteAllBut(const std::string& kept, const std::string& folder) {
  for (const std::string& name : Files::List(folder)) {
    const std::string path = folder + "/" + name;
    const bool isLog = std::filesystem::path(name).stem() == "ClientLog" && !Files::FolderExists(path);
    if (kept.starts_with(path + "/"))
      DeleteAllBut(kept, path);
    else if (path != kept && !isLog)
      Files::Delete(path);
  }
}

}  // namespace

std::string GS_CDNManager::pro_HotUpdateBundlePersistPath() {
  return engine::Folders::Current().Persistent() + "/HotUpdate";
}

std::string GS_CDNManager::Md5Sum(std::string_view bytes) {
  return engine::Md5Text(bytes);
}

bool GS_CDNManager::WriteFile(const std::string& kPath, std::string_view kFileName, std::string_view kBytes) {
  try {
    Files::Write(engine::Concat(kPath, kFileName), kBytes);
    return true;
  } catch (const std::system_error& error) {
    Report(error);
    return false;
  }
}

void GS_CDNManager::ClearDirectory(const std::string& kPath, const std::string& kLast) {
  try {
    DeleteAllBut(kLast, kPath);
    Files::Delete(kLast);
  } catch (const std::exception& error) {
    Report(error);
  }
}
