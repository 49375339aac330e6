#include "net/NW_Param.h"

#include "engine/core/Class.h"
#include "protocol/Common.h"

NW_Param::Field NW_Param::Numbers(std::string key, std::vector<uint64_t> values) {
  const auto list = std::make_shared<Protocol::ST_Uint64List_PB>();
  list->list = std::move(values);
  return Message(std::move(key), list);
}

void Describe(engine::Class<NW_Param_Base>& type) {
  type.Scriptable()
      .Field<&NW_Param_Base::m_kKey>()
      .Method<&NW_Param_Base::GetValueString>()
      .Method<&NW_Param_Base::GetBytes>();
}

void Describe(engine::Class<NW_Param_Int>& type) {
  type.Base<NW_Param_Base>().Scriptable().New<std::string, int32_t>().Field<&NW_Param_Int::m_iValue>();
}

void Describe(engine::Class<NW_Param_UInt>& type) {
  type.Base<NW_Param_Base>().Scriptable().New<std::string, uint32_t>().Field<&NW_Param_UInt::m_uiValue>();
}

void Describe(engine::Class<NW_Param_ULong>& type) {
  type.Base<NW_Param_Base>().Scriptable().New<std::string, uint64_t>().Field<&NW_Param_ULong::m_ullValue>();
}

void Describe(engine::Class<NW_Param_String>& type) {
  type.Base<NW_Param_Base>().Scriptable().New<std::string, std::string>().Field<&NW_Param_String::m_kValue>();
}

void Describe(engine::Class<NW_Param_LuaPB>& type) {
  type.Base<NW_Param_Base>().Scriptable().New<std::string, std::string>().Field<&NW_Param_LuaPB::m_kValue>();
}
