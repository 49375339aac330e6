#include "net/NW_Param.h"

#include "engine/codecs/Text.h"
#include "net/NW_Helper.h"

std::string NW_Param_Int::GetValueString() const {
  return engine::ToText(m_iValue);
}
std::string NW_Param_Int::GetBytes() const {
  return NW_Helper::SerializeInt32(m_iValue);
}

std::string NW_Param_UInt::GetValueString() const {
  return engine::ToText(m_uiValue);
}
std::string NW_Param_UInt::GetBytes() const {
  return NW_Helper::SerializeUint32(m_uiValue);
}

std::string NW_Param_ULong::GetValueString() const {
  return engine::ToText(m_ullValue);
}
std::string NW_Param_ULong::GetBytes() const {
  return NW_Helper::SerializeUint64(m_ullValue);
}
