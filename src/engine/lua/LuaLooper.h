#pragma once

#include "engine/lua/Lua.h"
#include "engine/scene/Behaviour.h"

namespace engine {

// Raises the scripts' own events with every frame, Frame.Step, Frame.LateStep and Frame.FixedStep, until it
// is stopped. Of several in one state, one does it in each frame.
class LuaLooper : public Behaviour {
 public:
  void Begin(const Lua& lua);
  void Stop();

 private:
  friend void Describe(Class<LuaLooper>& type);

  void OnStep() override;
  void OnLateStep() override;
  void OnFixedStep() override;
  void Raise(const LuaTable& event, float seconds) const;

  LuaTable step_, lateStep_, fixedStep_;
};

}  // namespace engine
