#pragma once

#include <cstdint>
#include <string>

// A named value of a request.
class NW_Param_Base {
 public:
  explicit NW_Param_Base(std::string kKey) : m_kKey(std::move(kKey)) {}
  virtual ~NW_Param_Base() = default;

  virtual std::string GetValueString() const = 0;  // as a form field
  virtual std::string GetBytes() const = 0;        // as whoever handles the answer reads it

  std::string m_kKey;
};

class NW_Param_Int : public NW_Param_Base {
 public:
  NW_Param_Int(std::string kKey, int32_t iValue) : NW_Param_Base(std::move(kKey)), m_iValue(iValue) {}
  std::string GetValueString() const override;
  std::string GetBytes() const override;

  int32_t m_iValue;
};

class NW_Param_UInt : public NW_Param_Base {
 public:
  NW_Param_UInt(std::string kKey, uint32_t uiValue) : NW_Param_Base(std::move(kKey)), m_uiValue(uiValue) {}
  std::string GetValueString() const override;
  std::string GetBytes() const override;

  uint32_t m_uiValue;
};

class NW_Param_ULong : public NW_Param_Base {
 public:
  NW_Param_ULong(std::string kKey, uint64_t ullValue)
      : NW_Param_Base(std::move(kKey)), m_ullValue(ullValue) {}
  std::string GetValueString() const override;
  std::string GetBytes() const override;

  uint64_t m_ullValue;
};

class NW_Param_String : public NW_Param_Base {
 public:
  NW_Param_String(std::string kKey, std::string kValue)
      : NW_Param_Base(std::move(kKey)), m_kValue(std::move(kValue)) {}
  std::string GetValueString() const override { return m_kValue; }
  std::string GetBytes() const override { return m_kValue; }

  std::string m_kValue;
};
