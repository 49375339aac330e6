#pragma once

#include <string>

#include "engine/scene/Behaviour.h"

// Lets a developer call a function of the module on the same object.
class LuaTester : public engine::Behaviour {
 public:
  std::string LuaFunctionName, param1, param2;

  void DoLuaFunction();

 private:
  friend void Describe(engine::Class<LuaTester>& type);
};
