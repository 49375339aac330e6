#include "chat/window/UI_Component_Chat_World_Reply.h"

#include <algorithm>

#include "engine/core/Class.h"

float UI_Component_Chat_World_Reply::GetHeightOffset() const {
  return std::max(0.0f, m_kLayoutElement->PreferredHeight() - BACKGROUND_HEIGHT);
}

void UI_Component_Chat_World_Reply::_refreshChatReply() {
  m_kTranslateNode->SetActive(_isOthers());
  _showSender();
  _showSendTime();
  _setContent(_wantedContent());
}

void Describe(engine::Class<UI_Component_Chat_World_Reply>& type) {
  type.Base<UI_Component_Chat_InlieTextBase>().Field<&UI_Component_Chat_World_Reply::m_kBottomLine>();
}
