#include "ui/core/UI_Base.h"

#include "engine/core/Clock.h"

void UI_Base::OnShow(const engine::Value::List& /*args*/) {
  m_fStartShowTime = engine::Clock::Now();
  m_bPageOpen = true;
}

void UI_Base::OnClose() {
  m_bPageOpen = false;
}

void Describe(engine::Class<UI_Base>& type) {
  using T = UI_Base;
  type.Base<engine::Behaviour>()
      .Property<&T::Visible, &T::SetVisible>("Visible")
      .Method<&T::OnSpawn>("OnSpawn")
      .Method<&T::OnShow>("OnShow")
      .Method<&T::OnHide>("OnHide")
      .Method<&T::UpdateLogic>("UpdateLogic")
      .Method<&T::OnClose>("OnClose");
}
