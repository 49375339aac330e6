#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "net/NW_Helper.h"

// Named values of bytes: an answer of a server, or what was sent with a request. Asking for a value that
// isn't there, or is too short, is logged and gives 0 or nothing; HaveKey asks quietly.
class NW_DataForm {
 public:
  void ReUse() { m_kResponMap.Clear(); }
  bool HaveKey(std::string_view key) const { return m_kResponMap.Has(key); }
  // Throws when the key is there already.
  void AddEntry(const std::string& key, std::optional<std::string> bytes);
  std::vector<std::string> GetAllKeys() const;  // in the order in which they were added

  int32_t GetInt32(std::string_view key) const { return NW_Helper::DeserializeInt32(_bytes(key, 4)); }
  uint32_t GetUint32(std::string_view key) const { return NW_Helper::DeserializeUint32(_bytes(key, 4)); }
  int64_t GetInt64(std::string_view key) const { return NW_Helper::DeserializeInt64(_bytes(key, 8)); }
  uint64_t GetUint64(std::string_view key) const { return NW_Helper::DeserializeUint64(_bytes(key, 8)); }
  std::string GetString(std::string_view key) const { return NW_Helper::DeserializeString(GetBytes(key)); }
  // The view's data() is null when the value is missing.
  std::string_view GetBytes(std::string_view key) const { return _bytes(key, 0); }

  // Null when the value is missing or no such message.
  template <class T>
  std::shared_ptr<T> GetProtocolBuff(std::string_view key) const {
    const std::string_view bytes = GetBytes(key);
    return bytes.data() ? NW_Helper::DeserializeProtocol<T>(bytes) : nullptr;
  }
  // The same for a message with its version before it. The version is told even if the message can't be read.
  template <class T>
  std::shared_ptr<T> GetProtocolBuffWithVersion(std::string_view key, int32_t& version) const {
    const std::string_view bytes = _bytes(key, 4);
    if (!bytes.data()) return nullptr;
    version = NW_Helper::DeserializeInt32(bytes.substr(0, 4));
    return NW_Helper::DeserializeProtocol<T>(bytes.substr(4));
  }

 private:
  std::string_view _bytes(std::string_view key, size_t least) const;

  engine::OrderedMap<std::string, std::optional<std::string>> m_kResponMap;
};
void Describe(engine::Class<NW_DataForm>& type);
