/*
 * Reads, writes, lists and deletes files, and judges whether names and paths stay within a folder.
 * Contents go through OpenFile, which owns a file handle for the length of one operation and turns
 * failed system calls into exceptions; the rest relies on std::filesystem. Write fills a temporary
 * file next to the target and renames it at the end, and DeleteUnfinished finds leftovers by the
 * suffix that Write gives them.
 */
#include "engine/platform/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <filesystem>
#include <stdexcept>
#include <system_error>

#include "engine/codecs/Text.h"

namespace engine {
namespace {

constexpr const char* unfinishedSuffix = ".new";

// Must be called right after the failed system call, before anything else can change errno.
[[noreturn]] void Fail(const std::string& path) {
  throw std::system_error(errno, std::generic_category(), path);
}

class OpenFile {
 public:
  OpenFile(const std::string& path, int flags)
      : path_(path), handle_(open(path.c_str(), flags | O_CLOEXEC, 0666)) {
    if (handle_ < 0) Fail(path);
  }
  OpenFile(const OpenFile&) = delete;
  ~OpenFile() { close(handle_); }

  std::string Read() const {
    struct stat facts;
    if (fstat(handle_, &facts) != 0) Fail(path_);
    // A file of 10 bytes gets room for 11: the first read can fill 10, and the next one returns 0
    // without the buffer having to grow.
    std::string bytes(facts.st_size + 1, '\0');  // with room to notice the end
    size_t filled = 0;
    for (;;) {
      // A read into no room would return 0 and look like the end of the file.
      if (filled == bytes.size()) bytes.resize(filled + 4096);  // system files don't tell their length
      const ssize_t count = read(handle_, bytes.data() + filled, bytes.size() - filled);
      if (count < 0 && errno == EINTR) continue;
      if (count < 0) Fail(path_);
      if (count == 0) break;
      filled += count;
    }
    bytes.resize(filled);
    return bytes;
  }

  void Write(std::string_view bytes) const {
    while (!bytes.empty()) {
      const ssize_t count = write(handle_, bytes.data(), bytes.size());
      // A signal came before anything was written, so the same bytes are tried again.
      if (count < 0 && errno == EINTR) continue;
      if (count < 0) Fail(path_);
      // The system may take fewer bytes than it was offered; the loop goes on with the rest.
      bytes.remove_prefix(count);
    }
  }

  void Settle() const {
    // Waits until the bytes are on the disk. Without this, a power cut after the rename in Write
    // could leave the new name with incomplete content.
    if (fsync(handle_) != 0) Fail(path_);
  }

 private:
  // Only a reference: the path must outlive this object.
  const std::string& path_;
  int handle_;
};

}  // namespace

bool Files::Exists(const std::string& path) {
  // With an error code, a path that can't be examined counts as absent instead of throwing.
  std::error_code ignored;
  return std::filesystem::is_regular_file(path, ignored);
}

bool Files::FolderExists(const std::string& path) {
  std::error_code ignored;
  return std::filesystem::is_directory(path, ignored);
}

uint64_t Files::Length(const std::string& path) {
  return std::filesystem::file_size(path);
}

std::string Files::Read(const std::string& path) {
  return OpenFile(path, O_RDONLY).Read();
}

void Files::Write(const std::string& path, std::string_view bytes) {
  static std::atomic<unsigned> count = 0;
  // The process id keeps programs apart, the count keeps threads and calls apart: "a.txt" may
  // become "a.txt.812-1.new". It lies in the same folder because a rename can't cross file
  // systems.
  const std::string beside = Concat(path, ".", getpid(), "-", ++count, unfinishedSuffix);
  try {
    const OpenFile file(beside, O_WRONLY | O_CREAT | O_TRUNC);
    file.Write(bytes);
    file.Settle();
    Move(beside, path);
  } catch (...) {
    // The target still has its old content; only the temporary file has to go.
    unlink(beside.c_str());
    throw;
  }
}

void Files::Append(const std::string& path, std::string_view bytes) {
  // Adds to the file in place, so unlike with Write a failure may leave part of the bytes there.
  OpenFile(path, O_WRONLY | O_CREAT | O_APPEND).Write(bytes);
}

void Files::Move(const std::string& from, const std::string& to) {
  std::filesystem::rename(from, to);
}

void Files::Delete(const std::string& path) {
  std::filesystem::remove_all(path);
}

void Files::DeleteUnfinished(const std::string& folder) {
  for (const std::string& name : List(folder)) {
    const std::string path = Concat(folder, "/", name);
    if (FolderExists(path))
      DeleteUnfinished(path);
    else if (name.ends_with(unfinishedSuffix))
      Delete(path);
  }
}

void Files::CreateFolder(const std::string& path) {
  std::filesystem::create_directories(path);
}

std::vector<std::string> Files::List(const std::string& folder) {
  std::vector<std::string> names;
  for (const auto& entry : std::filesystem::directory_iterator(folder))
    names.push_back(entry.path().filename().string());
  // The system returns the entries in no particular order.
  std::ranges::sort(names);
  return names;
}

std::string Files::Join(const std::string& folder, std::string_view name) {
  if (!StaysInside(name))
    throw std::invalid_argument(Concat("a name that leaves its folder: \"", name, "\""));
  return Concat(folder, "/", name);
}

bool Files::StaysInside(std::string_view name) {
  // System calls would take a name only up to a zero character, so what was checked and what is
  // opened would differ.
  if (name.empty() || name.starts_with('/') || name.find('\0') != std::string_view::npos) return false;
  // Compares whole parts: "a/../b" is refused, "a..b" is fine.
  return std::ranges::none_of(Split(name, '/'), [](std::string_view part) { return part == ".."; });
}

bool Files::LiesIn(const std::string& folder, const std::string& path) {
  const std::filesystem::path file(path);
  // Where ".." leads depends on links.
  if (folder.empty() || path.find('\0') != path.npos || std::ranges::find(file, "..") != file.end())
    return false;
  // Compares the text of the paths without looking at the disk. From "/d", "/d/x/y" is "x/y" and
  // lies inside, while "/e/x" is "../e/x" and doesn't. The folder itself gives "." and counts as
  // inside. The result is empty when just one of the two is absolute.
  const auto rest =
      file.lexically_normal().lexically_relative(std::filesystem::path(folder).lexically_normal());
  return !rest.empty() && *rest.begin() != "..";
}

}  // namespace engine
