#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/core/OrderedMap.h"
#include "net/NW_Helper.h"

// An answer of a server: values by name. What is missing reads as 0, empty or null, with an error in the log;
// HaveKey asks without one.
class NW_DataForm {
 public:
  bool HaveKey(std::string_view kKey) const { return m_kResponMap.Has(kKey); }
  // Throws std::invalid_argument for a name that is there already.
  void AddEntry(const std::string& kKey, std::string kBytes);
  void ReUse() { m_kResponMap.Clear(); }

  int32_t GetInt32(std::string_view kKey) const { return NW_Helper::DeserializeInt32(GetBytes(kKey)); }
  uint32_t GetUint32(std::string_view kKey) const { return NW_Helper::DeserializeUint32(GetBytes(kKey)); }
  int64_t GetInt64(std::string_view kKey) const { return NW_Helper::DeserializeInt64(GetBytes(kKey)); }
  uint64_t GetUint64(std::string_view kKey) const { return NW_Helper::DeserializeUint64(GetBytes(kKey)); }
  std::string_view GetString(std::string_view kKey) const { return GetBytes(kKey); }
  std::string_view GetBytes(std::string_view kKey) const;
  template <class M>
  std::shared_ptr<M> GetProtocolBuff(std::string_view kKey) const {
    const std::string_view bytes = GetBytes(kKey);
    return HaveKey(kKey) ? NW_Helper::DeserializeProtocol<M>(bytes) : nullptr;
  }

 private:
  engine::OrderedMap<std::string, std::string> m_kResponMap;
};
