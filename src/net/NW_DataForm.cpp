#include "net/NW_DataForm.h"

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
  if (bytes && *bytes && (*bytes)->size() >= least) return **bytes;
  GS_GameLog::LogError("ResponData Not Have " + std::string(key));
  return {};
}
