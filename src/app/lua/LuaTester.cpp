/*
 * Calls a function of the LC_LuaComponent on the same object by the name in LuaFunctionName, and
 * logs an error when either is missing.
 */
#include "app/lua/LuaTester.h"

#include "app/log/GS_GameLog.h"
#include "app/lua/LC_LuaComponent.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"

void LuaTester::DoLuaFunction() {
  const engine::Ref<LC_LuaComponent> component = Get<LC_LuaComponent>();
  if (!component) return engine::Log::Error("LuaTester Error, cant find LC_LuaComponent");
  const engine::LuaFunction function = component->GetLuaFunction(LuaFunctionName);
  if (!function) return engine::Log::Error("LuaTester Error, cant find lua function: " + LuaFunctionName);
  GS_GameLog::Log("LuaTester.DoLuaFunction: " + LuaFunctionName);
  // Both parameters go over as strings: "5" arrives as text, and any result is dropped.
  function(param1, param2);
}

void Describe(engine::Class<LuaTester>& type) {
  type.Base<engine::Behaviour>()
      .Field<&LuaTester::LuaFunctionName>()
      .Field<&LuaTester::param1>()
      .Field<&LuaTester::param2>()
      .Method<&LuaTester::DoLuaFunction>();
}
