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
  // What a file in it unpacks to; 0 for a missing one.
  uint64_t Length(const std::string& name) const;
  // Texts and tables unpack to more than the archive itself, but not to this. Even a tiny archive can claim
  // to hold gigabytes.
  uint64_t MostUnpacked() const { return length_ + (256 << 20); }

 private:
  mutable std::mutex mutex_;
  uint64_t length_;
  zip* zip_;
};

}  // namespace engine
