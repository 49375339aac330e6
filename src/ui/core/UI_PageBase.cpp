#include "ui/core/UI_PageBase.h"

#include "engine/core/Class.h"
#include "ui/helpers/UI_Helper.h"

void UI_PageBase::Init() {
  m_bInit = true;
  Hide();
}

void UI_PageBase::Show(const engine::Value::List& /*args*/) {
  m_bVisable = true;
  UI_Helper::SetActive(Owner(), true);
}

void UI_PageBase::Hide() {
  m_bVisable = false;
  UI_Helper::SetActive(Owner(), false);
}

void Describe(engine::Class<UI_PageBase>& type) {
  type.Base<engine::Behaviour>();
}
