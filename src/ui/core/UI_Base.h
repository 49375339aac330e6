#pragma once

#include "engine/scene/Behaviour.h"

// The base of the screens and components of screens that are written in C++. The UI_Manager calls it.
class UI_Base : public engine::Behaviour {
 public:
  virtual void OnSpawn() {}
  // The first time there is one argument, the list that the caller gave or none; later there is no argument.
  // Overrides call the base, as those of OnClose do.
  virtual void OnShow(const engine::Value::List& args);
  virtual void OnHide() {}
  virtual void UpdateLogic() {}
  virtual void OnClose();

  bool Visible() const { return m_bVisible; }
  void SetVisible(bool bVisible) { m_bVisible = bVisible; }

 protected:
  double m_fStartShowTime = 0;  // in engine time
  bool m_bVisible = true;
  bool m_bPageOpen = false;

 private:
  friend void Describe(engine::Class<UI_Base>& type);
};
