/*
 * Keeps numbers and texts in memory under their keys and stores them as one JSON object. The
 * constructor loads the file, the setters change the entries and mark them as changed, and Save
 * writes them all if that mark is set. Nothing is saved on destruction, so the owner has to call
 * Save or SaveInPassing.
 */
#include "engine/platform/Preferences.h"

#include <memory>

#include "engine/codecs/Json.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "engine/platform/Folders.h"

namespace engine {

Preferences& Preferences::Shared() {
  static std::unique_ptr<Preferences> shared;
  const std::string& folder = Folders::Current().data;
  const std::string path = folder.empty() ? "" : folder + "/preferences.json";
  // Another data folder brings another object: references to the former one become invalid, and
  // changes it hasn't saved are gone.
  if (!shared || shared->path_ != path) shared = std::make_unique<Preferences>(path);
  return *shared;
}

Preferences::Preferences(std::string path) : path_(std::move(path)) {
  // This is also the way out for an empty path, which is never a file.
  if (!Files::Exists(path_)) return;
  try {
    Load();
  } catch (const std::exception& error) {
    // Load may have stored some entries before it failed.
    entries_.Clear();
    const std::string aside = path_ + ".damaged";
    Log::Error(Concat("The preferences can't be read and begin anew; the old file is kept as ", aside, ": ",
                      error.what()));
    // Out of the way, so that the next Save doesn't overwrite it.
    Files::Move(path_, aside);
  }
}

void Preferences::Load() {
  const Json stored = ReadJson(Files::Read(path_));
  // Throws if the file holds JSON other than an object, which the constructor treats as damage.
  for (const auto& [key, value] : stored.get_ref<const Json::object_t&>()) {
    if (value.is_string())
      entries_.Set(key, value.get<std::string>());
    else
      entries_.Set(key, ParseNumber<int32_t>(TextOf(value)));
  }
}

bool Preferences::Has(std::string_view key) const {
  return entries_.Has(key);
}

int32_t Preferences::GetInt(std::string_view key, int32_t byDefault) const {
  const Entry* entry = entries_.Find(key);
  // Null when the entry holds a text, so the default is returned, as for a missing key.
  const int32_t* value = entry ? std::get_if<int32_t>(entry) : nullptr;
  return value ? *value : byDefault;
}

std::string Preferences::GetText(std::string_view key, std::string_view byDefault) const {
  const Entry* entry = entries_.Find(key);
  const std::string* value = entry ? std::get_if<std::string>(entry) : nullptr;
  return value ? *value : std::string(byDefault);
}

void Preferences::SetInt(std::string_view key, int32_t value) {
  Set(key, value);
}

void Preferences::SetText(std::string_view key, std::string_view value) {
  Set(key, std::string(value));
}

void Preferences::Set(std::string_view key, Entry value) {
  const Entry* present = entries_.Find(key);
  // An equal value doesn't cause another write of the file. The kind counts as well: the number 1
  // and the text "1" differ.
  if (present && *present == value) return;
  entries_.Set(std::string(key), std::move(value));
  changed_ = true;
}

void Preferences::Delete(std::string_view key) {
  // Removing a key that isn't there must not clear the mark of an earlier change.
  changed_ |= entries_.Remove(key);
}

void Preferences::DeleteAll() {
  // Has to look before the entries are cleared.
  changed_ |= !entries_.Empty();
  entries_.Clear();
}

void Preferences::SaveInPassing() {
  constexpr std::chrono::seconds pause(10);
  // After a failure, further attempts wait until more than 10 seconds have passed, so a full disk
  // isn't tried in every frame. Otherwise this costs little, as Save returns at once when nothing
  // has changed.
  if (!failure_ || std::chrono::steady_clock::now() - *failure_ > pause) Save();
}

void Preferences::Save() {
  if (!changed_ || path_.empty()) return;
  Json stored = Json::object();
  // Each entry keeps its kind in the file, a number or a string, by which Load tells them apart.
  for (const auto& [key, entry] : entries_)
    std::visit([&, &name = key](const auto& value) { stored.emplace(name, value); }, entry);
  try {
    Files::Write(path_, WriteJson(stored, 2) + "\n");
    // Reached only after a successful write. After a failure the mark stays, and a later call
    // tries again.
    changed_ = false;
    failure_.reset();
  } catch (const std::exception& error) {
    if (!failure_) Log::Error(Concat("The preferences can't be saved: ", error.what()));
    failure_ = std::chrono::steady_clock::now();
  }
}

}  // namespace engine
