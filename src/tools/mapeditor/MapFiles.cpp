/*
 * Gives the editor its file paths and holds back what it writes. Write only stores bytes in
 * memory, and Exists and Read look there first, so later steps see earlier results while the disk
 * is unchanged. Commit then puts everything on disk, first as drafts and then by renaming.
 */
#include "tools/mapeditor/MapFiles.h"

#include <filesystem>
#include <set>

#include "engine/codecs/Text.h"
#include "engine/platform/Files.h"
#include "util/TimeText.h"

namespace MapEditorNS {

using engine::Concat;
using engine::Files;

// Checked when the path is asked for, so runs that don't need an option can leave it out.
static std::string Given(const std::string& path, std::string_view option) {
  if (path.empty()) throw std::runtime_error(Concat("the option ", option, " is needed"));
  return path;
}

static std::string DraftOf(const std::string& path) {
  return path + ".new";
}

std::string MapFiles::Data(std::string_view path) const {
  // Joined as text because the paths begin with '/': joining them as filesystem paths would drop
  // the data folder.
  return std::filesystem::path(Concat(settings_.data, path)).lexically_normal();
}

std::string MapFiles::NamedPicture(const std::string& name) const {
  return Files::Join(Data("/MapEditor/Editor/Mat"), name);
}

std::string MapFiles::SlotFile(engine::Vector2 block) const {
  return Package(Concat("/SlotData/SlotData_", block.x, '_', block.y, ".bin"));
}

std::string MapFiles::MainCityBackup() const {
  // The name depends on the time of the call, so a caller needing it twice should keep it.
  return Package("/MainCityMapData/MainCityMapDataPB_" + FileTimeStamp() + ".bin");
}

std::string MapFiles::PlacementRecord() const {
  return Package("/SaveData/SaveDeco_" + FileTimeStamp() + ".txt");
}

std::string MapFiles::ServerProjectMap() const {
  return Given(settings_.serverProjectMap, "--server-map");
}

std::string MapFiles::OtherMap() const {
  return Given(settings_.otherMap, "--other-map");
}

std::string MapFiles::LevelPictureIn() const {
  return Given(settings_.levelPictureIn, "--levels-in");
}

std::string MapFiles::LevelPictureOut() const {
  return Given(settings_.levelPictureOut, "--levels-out");
}

bool MapFiles::Exists(const std::string& path) const {
  return written_.contains(path) || Files::Exists(path);
}

std::string MapFiles::Read(const std::string& path) const {
  // Paths are compared as text; a file must be spelled the same way to be found here.
  const auto found = written_.find(path);
  return found != written_.end() ? found->second : Files::Read(path);
}

void MapFiles::Write(const std::string& path, std::string bytes) {
  // A second write to the same path replaces the first.
  written_[path] = std::move(bytes);
}

void MapFiles::Commit() {
  // Empties the store at once, so writes of a failed commit are dropped and not tried again.
  const auto written = std::exchange(written_, {});
  std::set<std::string> folders;
  std::vector<std::string> drafts;
  try {
    for (const auto& [path, bytes] : written) {
      // Keeps the last slash: "out/a/b.bin" gives "out/a/". Without a slash, npos + 1 is 0 and the
      // folder is empty.
      const std::string folder = path.substr(0, path.rfind('/') + 1);
      if (!folder.empty() && folders.insert(folder).second) Files::CreateFolder(folder);
      // Found out here, because the rename below would fail on it after other files had been
      // replaced.
      if (Files::FolderExists(path)) throw std::runtime_error(path + " is a folder");
      // Not Files::Write: that would rename at once, and wait for the disk for each of thousands of files.
      Files::Delete(drafts.emplace_back(DraftOf(path)));
      // Appending would continue a draft left by an earlier run, hence the deletion before it. The
      // name is already in the list, so a half-written draft is removed as well.
      Files::Append(drafts.back(), bytes);
    }
  } catch (const std::exception&) {
    // With an error code remove doesn't throw, and the first error is the one passed on.
    std::error_code ignored;
    for (const std::string& draft : drafts) std::filesystem::remove(draft, ignored);
    throw;
  }
  // Starts once all drafts are complete, so a failed write leaves the real files as they were.
  for (const auto& [path, bytes] : written) Files::Move(DraftOf(path), path);
}

}  // namespace MapEditorNS
