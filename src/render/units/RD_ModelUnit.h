#pragma once

#include "render/units/RD_ModelBase.h"

// Shows a unit of the troops. The arguments of Init: its first animation, a script's function without
// arguments, and an OnReady.
class RD_ModelUnit : public RD_ModelBase {
 public:
  void LoadDetailModel(int32_t iID, int32_t iLayer) override;
  void DestroyModel() override;

 private:
  friend void Describe(engine::Class<RD_ModelUnit>& type);

  void _readArguments(const engine::Value::List& args) override;
  void _onModelReady() override;

  AnimationName m_eFirstAnimation = AnimationName::IDLE_1;
  engine::Callback<void()> m_LuaCallback;
  OnReady m_CallBack;
};
