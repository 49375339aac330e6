#include "engine/lua/LuaLooper.h"

#include "engine/core/Clock.h"

namespace engine {

void LuaLooper::Begin(const Lua& lua) {
  const LuaTable events = lua.Globals().Table("Frame");
  step_ = events.Table("Step");
  lateStep_ = events.Table("LateStep");
  fixedStep_ = events.Table("FixedStep");
}

void LuaLooper::Stop() {
  step_ = lateStep_ = fixedStep_ = LuaTable();
}

void LuaLooper::Raise(const LuaTable& event) {
  if (event) event.Function("Raise")(event, Clock::Delta());
}

void Describe(Class<LuaLooper>& type) {
  type.Base<Behaviour>().Method<&LuaLooper::Stop>("Stop");
}

}  // namespace engine
