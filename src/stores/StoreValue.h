#pragma once

#include "net/NW_DataForm.h"
#include "stores/AS_Base.h"

template <class M>
std::shared_ptr<M> AS_Base::TakeValue(const NW_DataForm& form, std::string_view key, int32_t& held) {
  if (!form.HaveKey(key)) return nullptr;
  int32_t version = 0;
  const std::shared_ptr<M> message = form.GetProtocolBuffWithVersion<M>(key, version);
  return message && NeedUpdate(version, held) ? message : nullptr;
}
