#include "ui/core/UI_Base.h"

#include "engine/core/Class.h"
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
      .Scriptable()
      .Property<&T::Visible, &T::SetVisible>()
      .Method<&T::OnSpawn>()
      .Method<&T::OnShow>()
      .Method<&T::OnHide>()
      .Method<&T::UpdateLogic>()
      .Method<&T::OnClose>();
}
