/*
 * Begin looks up the three event tables once, and each engine step then raises its own. Before
 * Begin and after Stop the tables are empty and steps do nothing.
 */
#include "engine/lua/LuaLooper.h"

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/scene/App.h"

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

void LuaLooper::Raise(const LuaTable& event, float seconds) const {
  // The event goes first, as self. The frame and this looper's id let the script tell several
  // loopers apart.
  if (event) event.Function("RaiseInFrame")(event, Clock::Frame(), InstanceId(), seconds);
}
void LuaLooper::OnStep() {
  Raise(step_, Clock::Delta());
}
void LuaLooper::OnLateStep() {
  Raise(lateStep_, Clock::Delta());
}
void LuaLooper::OnFixedStep() {
  Raise(fixedStep_, App::Current().FixedInterval());
}

void Describe(Class<LuaLooper>& type) {
  type.Base<Behaviour>().Method<&LuaLooper::Stop>();
}

}  // namespace engine
