/*
 * Collects items in memory and writes them, with a manifest, as a ZIP archive. Add only stores;
 * Save builds the manifest, hands each buffer to libzip and lets zip_close do the writing.
 * Failures in Save are thrown as exceptions.
 */
#include "engine/assets/BundleWriter.h"

#include <zip.h>

#include <array>
#include <filesystem>
#include <memory>
#include <stdexcept>

#include "engine/codecs/Json.h"
#include "engine/platform/Files.h"

namespace engine {

BundleWriter& BundleWriter::Add(const std::string& name, const std::string& kind, std::string bytes,
                                std::string settings, std::string file) {
  // "UI_Title" of kind "template" becomes "UI_Title.template". Two items with the same file name
  // make Save throw, as libzip refuses to add a name twice.
  if (file.empty()) file = name + "." + kind;
  items_.push_back({name, kind, std::move(bytes), std::move(settings), std::move(file)});
  return *this;
}

std::string BundleWriter::Manifest() const {
  Json assets = Json::array();
  for (const Item& item : items_) {
    Json& asset = assets.emplace_back(Json{{"name", item.name}, {"kind", item.kind}, {"file", item.file}});
    const Json settings = ReadJson(item.settings);
    // Settings sit beside name, kind and file in the same object, which is where BundleFile looks
    // for them.
    for (const auto& [name, value] : settings.items()) asset[name] = value;
  }
  return WriteJson({{"name", name_}, {"assets", assets}}, 1);
}

// Pictures, sounds and films are packed already.
static bool IsPacked(const std::string& file) {
  constexpr std::array<std::string_view, 7> endings{".png", ".jpg", ".ogg", ".mp3", ".mp4", ".webm", ".gz"};
  // The comparison is exact, so "a.PNG" is deflated like any other file.
  return std::ranges::any_of(endings, [&](std::string_view ending) { return file.ends_with(ending); });
}

void BundleWriter::Save(const std::string& path) const {
  if (const auto folder = std::filesystem::path(path).parent_path(); !folder.empty())
    Files::CreateFolder(folder);
  // Made before the archive is opened, so settings that don't parse throw first. It must also
  // outlive zip_close, since libzip gets a pointer to its bytes and no copy.
  const std::string manifest = Manifest();

  int code = 0;
  std::unique_ptr<zip_t, void (*)(zip_t*)> archive(zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &code),
                                                   zip_discard);
  const auto check = [&](bool succeeded, const std::string& what) {
    if (!succeeded)
      throw std::runtime_error("can't write " + what + ": " +
                               (archive ? zip_strerror(archive.get()) : "the file can't be made"));
  };
  check(archive != nullptr, path);
  const auto add = [&](const std::string& file, const std::string& bytes) {
    zip_source_t* source = zip_source_buffer(archive.get(), bytes.data(), bytes.size(), 0);
    check(source, file);
    const zip_int64_t index = zip_file_add(archive.get(), file.c_str(), source, ZIP_FL_ENC_UTF_8);
    // libzip takes the source over only if the file was added; otherwise it is still ours to free.
    if (index < 0) zip_source_free(source);
    check(index >= 0, file + " to " + path);
    // The DOS format has the years since 1980 from bit 9, the month from bit 5 and the day below:
    // 20 * 512 + 32 + 1 = 10273, the first of January.
    constexpr int firstOf2000 = (2000 - 1980) << 9 | 1 << 5 | 1;  // the time of packing must not show
    zip_file_set_dostime(archive.get(), index, 0, firstOf2000, 0);
    // Archive::Read accepts just these two methods.
    zip_set_file_compression(archive.get(), index, IsPacked(file) ? ZIP_CM_STORE : ZIP_CM_DEFLATE, 0);
  };
  add("manifest.json", manifest);
  for (const Item& item : items_) add(item.file, item.bytes);
  check(zip_close(archive.get()) == 0, path);
  // A successful zip_close has freed the handle, so zip_discard mustn't get it. After a failed
  // one, check throws first and the handle is discarded.
  archive.release();
}

}  // namespace engine
