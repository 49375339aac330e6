#include "app/devtools/FTPUpload.h"

#include <filesystem>

#include "app/log/GS_GameLog.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "engine/net/FtpUpload.h"

void FTPUpload::Upload(const std::string& filename, const std::string& server, const std::string& username,
                       const std::string& password, const std::string& initialPath) {
  const std::string path = std::filesystem::path(initialPath) / std::filesystem::path(filename).filename();
  try {
    engine::UploadByFtp(filename, {server, path, username, password},
                        [](float sent) { GS_GameLog::Log(engine::Concat("Progress: ", sent * 100, "%")); });
  } catch (const std::exception& error) {
    engine::Log::Error(engine::Concat("Error uploading file: ", error.what()));
  }
}
