#pragma once

#include <cstdint>
#include <mutex>
#include <string>

struct zip;

namespace engine {

// A ZIP file that is open for reading. Reads from several threads are serialised.
class Archive {
 public:
  // Throws std::runtime_error, which says what is wrong, as Read does.
  explicit Archive(const std::string& path);
  ~Archive();
  Archive(const Archive&) = delete;
  Archive& operator=(const Archive&) = delete;

  // The whole content of a file in it.
  std::string Read(const std::string& name) const;

 private:
  mutable std::mutex mutex_;
  uint64_t length_;
  zip* zip_;
};

}  // namespace engine
