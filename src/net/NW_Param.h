#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Convert.h"
#include "net/NW_Helper.h"

// One field of a request to a server.
class NW_Param_Base {
 public:
  explicit NW_Param_Base(std::string kKey) : m_kKey(std::move(kKey)) {}
  virtual ~NW_Param_Base() = default;

  // As it is sent.
  virtual std::string GetValueString() const = 0;
  // As it is kept with the request; none for a message that can't be written.
  virtual std::optional<std::string> GetBytes() const = 0;

  std::string m_kKey;
};
void Describe(engine::Class<NW_Param_Base>& type);

// In the order in which they are sent: {NW_Param::UInt("level", 3), ...}
struct NW_Params : std::vector<std::shared_ptr<NW_Param_Base>> {
  using vector::vector;
  // A script gave nil: the request is sent without any fields, even those that identify the player.
  bool m_bNull = false;
};
template <>
struct engine::Convert<NW_Params> {
  static NW_Params From(const Value& value) {
    NW_Params params;
    params.m_bNull = value.IsNone();
    for (auto& param : FromValue<NW_Params::vector>(value)) params.push_back(std::move(param));
    return params;
  }
};

class NW_Param_Int : public NW_Param_Base {
 public:
  NW_Param_Int(std::string kKey, int32_t iValue) : NW_Param_Base(std::move(kKey)), m_iValue(iValue) {}
  std::string GetValueString() const override { return std::to_string(m_iValue); }
  std::optional<std::string> GetBytes() const override { return NW_Helper::SerializeInt32(m_iValue); }

  int32_t m_iValue;
};
void Describe(engine::Class<NW_Param_Int>& type);

class NW_Param_UInt : public NW_Param_Base {
 public:
  NW_Param_UInt(std::string kKey, uint32_t uiValue) : NW_Param_Base(std::move(kKey)), m_uiValue(uiValue) {}
  std::string GetValueString() const override { return std::to_string(m_uiValue); }
  std::optional<std::string> GetBytes() const override { return NW_Helper::SerializeUint32(m_uiValue); }

  uint32_t m_uiValue;
};
void Describe(engine::Class<NW_Param_UInt>& type);

class NW_Param_ULong : public NW_Param_Base {
 public:
  NW_Param_ULong(std::string kKey, uint64_t ullValue)
      : NW_Param_Base(std::move(kKey)), m_ullValue(ullValue) {}
  std::string GetValueString() const override { return std::to_string(m_ullValue); }
  std::optional<std::string> GetBytes() const override { return NW_Helper::SerializeUint64(m_ullValue); }

  uint64_t m_ullValue;
};
void Describe(engine::Class<NW_Param_ULong>& type);

class NW_Param_String : public NW_Param_Base {
 public:
  NW_Param_String(std::string kKey, std::string kValue)
      : NW_Param_Base(std::move(kKey)), m_kValue(std::move(kValue)) {}
  std::string GetValueString() const override { return m_kValue; }
  std::optional<std::string> GetBytes() const override { return m_kValue; }

  std::string m_kValue;
};
void Describe(engine::Class<NW_Param_String>& type);

// The bytes of a message that a script has written.
class NW_Param_LuaPB : public NW_Param_Base {
 public:
  NW_Param_LuaPB(std::string kKey, std::string kValue)
      : NW_Param_Base(std::move(kKey)), m_kValue(std::move(kValue)) {}
  std::string GetValueString() const override { return engine::ToBase64(m_kValue); }
  std::optional<std::string> GetBytes() const override { return m_kValue; }

  std::string m_kValue;
};
void Describe(engine::Class<NW_Param_LuaPB>& type);

// A message; without one the field is empty.
template <class T>
class NW_Param_PB : public NW_Param_Base {
 public:
  NW_Param_PB(std::string kKey, std::shared_ptr<const T> kValue)
      : NW_Param_Base(std::move(kKey)), m_kValue(std::move(kValue)) {}
  std::string GetValueString() const override {
    return m_kValue ? NW_Helper::SerializeProtocolBase64(*m_kValue) : std::string();
  }
  std::optional<std::string> GetBytes() const override {
    return m_kValue ? NW_Helper::SerializeProtocol(*m_kValue) : std::nullopt;
  }

  std::shared_ptr<const T> m_kValue;
};

// Makes the fields of a request: NW_Param::UInt("level", 3). Enumerators are numbers, too.
struct NW_Param {
  using Field = std::shared_ptr<NW_Param_Base>;

  static Field Int(std::string key, auto value) {
    return std::make_shared<NW_Param_Int>(std::move(key), static_cast<int32_t>(value));
  }
  static Field UInt(std::string key, auto value) {
    return std::make_shared<NW_Param_UInt>(std::move(key), static_cast<uint32_t>(value));
  }
  static Field ULong(std::string key, uint64_t value) {
    return std::make_shared<NW_Param_ULong>(std::move(key), value);
  }
  static Field String(std::string key, std::string value) {
    return std::make_shared<NW_Param_String>(std::move(key), std::move(value));
  }
  static Field Numbers(std::string key, std::vector<uint64_t> values);
  template <class T>
  static Field Message(std::string key, std::shared_ptr<T> message) {
    return std::make_shared<NW_Param_PB<T>>(std::move(key), std::move(message));
  }
};
