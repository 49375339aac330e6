#include "server/ContentServer.h"

#include <filesystem>
#include <stdexcept>

#include "engine/codecs/Compression.h"
#include "engine/codecs/Hash.h"
#include "engine/codecs/Json.h"
#include "engine/codecs/Text.h"
#include "engine/core/Clock.h"
#include "engine/platform/Files.h"

namespace fs = std::filesystem;

static std::string VersionIn(const std::string& settings) {
  static constexpr std::string_view key = "RemoteVersion=";
  for (const std::string_view line : engine::Split(settings, '\n'))
    if (line.starts_with(key)) return std::string(engine::Trim(line.substr(key.size())));
  throw std::runtime_error("initialization.txt tells no RemoteVersion");
}

// The maintenance lasts two hours from now.
static std::string Dated(const std::string& notice) {
  engine::Json dated = engine::ReadJson(notice);
  const int64_t now = engine::WallClock::UtcMilliseconds() / 1000;
  dated["sendTime"] = dated["beginTime"] = now;
  dated["endTime"] = now + 2 * 60 * 60;
  return engine::WriteJson(dated);
}

ContentServer::ContentServer(const std::string& folder) {
  const std::string bundles = folder + "/Android";
  for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder)) {
    const std::string path = entry.path();
    if (entry.is_regular_file() && !path.starts_with(bundles + "/"))
      files_[path.substr(folder.size() + 1)] = engine::Files::Read(path);
  }
  for (auto& [path, content] : files_)
    if (path.ends_with("/notice.txt")) content = Dated(content);
  AddUpdate(bundles, VersionIn(files_["initialization.txt"]));
}

void ContentServer::AddUpdate(const std::string& folder, const std::string& version) {
  std::string list;
  std::error_code none;  // an update may have no bundles
  for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder, none)) {
    if (!entry.is_regular_file()) continue;
    const std::string name = entry.path().string().substr(folder.size() + 1);
    const std::string& packed = files_[version + "/" + name] =
        engine::Pack(engine::Packing::Brotli, engine::Files::Read(entry.path()));
    list += engine::Concat(name, "|", packed.size(), "|", engine::Md5Text(packed), "\n");
  }
  files_[version + "/list.txt"] = list.empty() ? "\n" : list;  // the client refuses an empty file
}

const std::string* ContentServer::Find(const std::string& path) const {
  const auto found = files_.find(path);
  return found == files_.end() ? nullptr : &found->second;
}
