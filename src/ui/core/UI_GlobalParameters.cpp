#include "ui/core/UI_GlobalParameters.h"

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/core/Singletons.h"

static UI_GlobalParameters::Map& Parameters() {
  return engine::PerGame<UI_GlobalParameters>()->m_kGlobalParametersMap;
}

static void SetParameters(UI_GlobalParameters::Map kMap) {
  Parameters() = std::move(kMap);
}

void UI_GlobalParameters::SetGlobalParameter(const std::string& kKey, const engine::Value& kValue) {
  Parameters()[kKey] = kValue;
}

engine::Value UI_GlobalParameters::GetGlobalParameter(const std::string& kKey) {
  if (const engine::Value* value = Parameters().Find(kKey)) return *value;
  engine::Log::Error(kKey + " is null!");
  return {};
}

void Describe(engine::Class<UI_GlobalParameters>& type) {
  using T = UI_GlobalParameters;
  type.Scriptable()
      .New<>()
      .Static<&T::SetGlobalParameter>()
      .Static<&T::GetGlobalParameter>()
      .StaticProperty<&Parameters, &SetParameters>("m_kGlobalParametersMap");
}
