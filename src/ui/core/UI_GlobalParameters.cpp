#include "ui/core/UI_GlobalParameters.h"

#include "engine/core/Class.h"
#include "engine/core/Log.h"

void UI_GlobalParameters::SetGlobalParameter(const std::string& kKey, const engine::Value& kValue) {
  m_kGlobalParametersMap[kKey] = kValue;
}

engine::Value UI_GlobalParameters::GetGlobalParameter(const std::string& kKey) {
  if (const engine::Value* value = m_kGlobalParametersMap.Find(kKey)) return *value;
  engine::Log::Error(kKey + " is null!");
  return {};
}

void Describe(engine::Class<UI_GlobalParameters>& type) {
  using T = UI_GlobalParameters;
  type.Scriptable()
      .New<>()
      .Static<&T::SetGlobalParameter>()
      .Static<&T::GetGlobalParameter>()
      .Static<&T::m_kGlobalParametersMap>();
}
