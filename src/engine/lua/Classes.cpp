/*
 * Registers the engine classes that scripts start with. Each Lua constructor calls this, and
 * finding Log means the group is already registered.
 */
#include "engine/lua/Classes.h"

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Math.h"
#include "engine/lua/LuaLooper.h"
#include "engine/scene/App.h"

namespace engine {

void RegisterScriptClasses() {
  if (ClassInfo::Find("Log")) return;
  Register<Log>();
  Register<Clock>();
  Register<App>();
  Register<Ray>();
  Register<LuaLooper>();
}

}  // namespace engine
