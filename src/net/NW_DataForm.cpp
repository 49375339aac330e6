/*
 * Stores values by name and hands them out as bytes to be decoded. AddEntry fills the map, and the
 * typed getters read through _bytes, which checks the key and the least length before anything is
 * decoded.
 */
#include "net/NW_DataForm.h"

#include "engine/core/Class.h"

// An entry may hold no bytes at all. HaveKey then finds its key, but the getters treat the value
// as missing.
void NW_DataForm::AddEntry(const std::string& key, std::optional<std::string> bytes) {
  if (!m_kResponMap.Add(key, std::move(bytes)))
    throw std::invalid_argument("the form has a value \"" + key + "\" already");
}

std::vector<std::string> NW_DataForm::GetAllKeys() const {
  std::vector<std::string> keys;
  for (const auto& [key, bytes] : m_kResponMap) keys.push_back(key);
  return keys;
}

std::string_view NW_DataForm::_bytes(std::string_view key, size_t least) const {
  const std::optional<std::string>* bytes = m_kResponMap.Find(key);
  // The view points into the map, so it must not be used after ReUse. With a least length of 0 an
  // empty value passes.
  if (bytes && *bytes && (*bytes)->size() >= least) return **bytes;
  GS_GameLog::LogError("ResponData Not Have " + std::string(key));
  return {};
}

// Nothing for a value that is missing.
static std::optional<std::string> BytesOf(const NW_DataForm& form, const std::string& key) {
  // Copies the bytes, so the result doesn't depend on how long the form lives.
  const std::string_view bytes = form.GetBytes(key);
  return bytes.data() ? std::optional(std::string(bytes)) : std::nullopt;
}

void Describe(engine::Class<NW_DataForm>& type) {
  using T = NW_DataForm;
  type.Scriptable()
      .New<>()
      .Method<&T::ReUse>()
      .Method<&T::HaveKey>()
      .Method<&T::AddEntry>()
      .Method<&T::GetAllKeys>()
      .Method<&T::GetInt32>()
      .Method<&T::GetUint32>()
      .Method<&T::GetInt64>()
      .Method<&T::GetUint64>()
      .Method<&T::GetString>()
      .Method<&BytesOf>("GetBytes")
      .Method<&BytesOf>("GetLuaBuffer");
}
