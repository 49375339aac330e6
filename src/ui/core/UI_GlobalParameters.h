#pragma once

#include <string>

#include "engine/core/ClassFwd.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Value.h"

// Values that one screen leaves for the next one. They end with the game.
struct UI_GlobalParameters {
  static void SetGlobalParameter(const std::string& kKey, const engine::Value& kValue);
  // None, with an error in the log, when nobody has set it.
  static engine::Value GetGlobalParameter(const std::string& kKey);

  using Map = engine::OrderedMap<std::string, engine::Value>;
  Map m_kGlobalParametersMap;
};
void Describe(engine::Class<UI_GlobalParameters>& type);
