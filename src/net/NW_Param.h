#pragma once

#include <cstdint>
#include <string>
#include <utility>

// One field of a request to a server.
class NW_Param_Base {
 public:
  explicit NW_Param_Base(std::string kKey) : m_kKey(std::move(kKey)) {}
  virtual ~NW_Param_Base() = default;

  virtual std::string GetValueString() const = 0;

  std::string m_kKey;
};

class NW_Param_UInt : public NW_Param_Base {
 public:
  NW_Param_UInt(std::string kKey, uint32_t uiValue) : NW_Param_Base(std::move(kKey)), m_uiValue(uiValue) {}
  std::string GetValueString() const override { return std::to_string(m_uiValue); }

  uint32_t m_uiValue;
};

class NW_Param_ULong : public NW_Param_Base {
 public:
  NW_Param_ULong(std::string kKey, uint64_t ullValue)
      : NW_Param_Base(std::move(kKey)), m_ullValue(ullValue) {}
  std::string GetValueString() const override { return std::to_string(m_ullValue); }

  uint64_t m_ullValue;
};
