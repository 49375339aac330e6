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

std::string_view NW_DataForm::GetBytes(std::string_view key) const {
  if (const std::optional<std::string>* bytes = m_kResponMap.Find(key))
    return *bytes ? std::string_view(**bytes) : std::string_view();
  GS_GameLog::LogError("ResponData Not Have " + std::string(key));
  return {};
}
