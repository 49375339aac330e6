#pragma once

#include "engine/scene/Behaviour.h"

// A page of a screen: a tab, or a panel that comes and goes. Overrides call the base.
class UI_PageBase : public engine::Behaviour {
 public:
  virtual void Init();
  virtual void Show(const engine::Value::List& args);
  virtual void Hide();
  virtual void UnInit() { m_bInit = false; }

  bool pro_Visable() const { return m_bVisable; }

 protected:
  bool m_bInit = false;
  bool m_bVisable = false;

 private:
  friend void Describe(engine::Class<UI_PageBase>& type);
};
