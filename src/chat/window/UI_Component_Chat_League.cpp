#include "chat/window/UI_Component_Chat_League.h"

#include <algorithm>

#include "engine/core/Class.h"

void UI_Component_Chat_League::_refreshTopBackground() {
  if (!m_kTopTitleBackground) return;
  const float time = m_kSenderTime ? m_kSenderTime->PreferredWidth() : 0;
  m_kTopTitleBackground->GetRect().SetWidth(m_kSenderName->PreferredWidth() + time + 25);
}

void UI_Component_Chat_League_System::_textDirtyVerticesCallback() {
  m_kLayoutElement->SetPreferredHeight(std::max(m_kInlieText->PreferredHeight() + 171, 195.0f));
}

void Describe(engine::Class<UI_Component_Chat_League>& type) {
  type.Base<UI_Component_Chat_InlieTextBase>().Field<&UI_Component_Chat_League::m_kTopTitleBackground>();
}
void Describe(engine::Class<UI_Component_Chat_League_Own>& type) {
  type.Base<UI_Component_Chat_League>();
}
void Describe(engine::Class<UI_Component_Chat_League_System>& type) {
  type.Base<UI_Component_Chat_League>();
}
