/*
 * Opens a ZIP file through libzip and unpacks single entries of it into strings. Length and Read
 * look entries up by raw name and share one libzip handle, so each holds the mutex for its whole
 * run. Read checks the claimed size before it allocates and the real size afterwards.
 */
#include "engine/assets/Archive.h"

#include <zip.h>

#include <memory>
#include <stdexcept>

#include "engine/platform/Files.h"

namespace engine {

Archive::Archive(const std::string& path) : length_(Files::Length(path)) {
  int code = 0;
  zip_ = zip_open(path.c_str(), ZIP_RDONLY, &code);
  if (zip_) return;
  zip_error_t error;
  zip_error_init_with_code(&error, code);
  // The text belongs to the error object, so it is copied before zip_error_fini frees it.
  const std::string text = zip_error_strerror(&error);
  zip_error_fini(&error);
  throw std::runtime_error(text);
}

Archive::~Archive() {
  zip_discard(zip_);
}

uint64_t Archive::Length(const std::string& name) const {
  const std::lock_guard lock(mutex_);
  zip_stat_t stat;
  return zip_stat(zip_, name.c_str(), ZIP_FL_ENC_RAW, &stat) == 0 ? stat.size : 0;
}

std::string Archive::Read(const std::string& name) const {
  const std::lock_guard lock(mutex_);
  zip_stat_t stat;
  if (zip_stat(zip_, name.c_str(), ZIP_FL_ENC_RAW, &stat) != 0)
    throw std::runtime_error(name + " is missing from the archive");
  if (stat.comp_method != ZIP_CM_STORE && stat.comp_method != ZIP_CM_DEFLATE)
    throw std::runtime_error(name + " is packed in another way than \"stored\" or \"deflated\"");
  if (stat.size > MostUnpacked()) throw std::runtime_error(name + " unpacks to more than allowed");

  // Declared after the lock, so the entry is closed while the mutex is still held, on a throw too.
  const std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> file(zip_fopen_index(zip_, stat.index, 0),
                                                               zip_fclose);
  if (!file) throw std::runtime_error(name + ": " + zip_strerror(zip_));
  std::string bytes(stat.size + 1, '\0');  // one more: the end must be seen for the checksum to be tested
  size_t length = 0;
  // For an entry of 5 bytes the buffer has 6: once 5 are read, the next call gives 0 and ends the
  // loop. An entry with more fills the sixth byte, and the length no longer matches.
  while (length < bytes.size()) {
    const zip_int64_t count = zip_fread(file.get(), bytes.data() + length, bytes.size() - length);
    if (count < 0) throw std::runtime_error(name + " is damaged: " + zip_file_strerror(file.get()));
    if (count == 0) break;
    length += count;
  }
  if (length != stat.size) throw std::runtime_error(name + " is damaged: its size is not what it claims");
  bytes.resize(length);
  return bytes;
}

}  // namespace engine
