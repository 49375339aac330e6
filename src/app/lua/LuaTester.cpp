#include "app/lua/LuaTester.h"

#include "app/lua/LC_LuaComponent.h"
#include "engine/core/Log.h"
#include "launcher/log/GS_GameLog.h"

void LuaTester::DoLuaFunction() {
  const engine::Ref<LC_LuaComponent> component = Get<LC_LuaComponent>();
  if (!component) return engine::Log::Error("LuaTester Error, cant find LC_LuaComponent");
  const engine::LuaFunction function = component->GetLuaFunction(LuaFunctionName);
  if (!function) return engine::Log::Error("LuaTester Error, cant find lua function: " + LuaFunctionName);
  GS_GameLog::Log("LuaTester.DoLuaFunction: " + LuaFunctionName);
  function(param1, param2);
}
