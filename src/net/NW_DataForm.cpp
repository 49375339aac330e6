#include "net/NW_DataForm.h"

#include <stdexcept>

void NW_DataForm::AddEntry(const std::string& kKey, std::string kBytes) {
  if (HaveKey(kKey)) throw std::invalid_argument("an answer has the value \"" + kKey + "\" twice");
  m_kResponMap.Set(kKey, std::move(kBytes));
}

std::string_view NW_DataForm::GetBytes(std::string_view kKey) const {
  if (const std::string* bytes = m_kResponMap.Find(kKey)) return *bytes;
  engine::Log::Error(engine::Concat("ResponData Not Have ", kKey));
  return {};
}
