#include "chat/window/UI_Component_Chat_Single.h"

#include "engine/core/Class.h"

void UI_Component_Chat_Single::SetChatData(int32_t iDataIndex, const std::string& kContent,
                                           uint64_t ulSenderID, uint64_t ulSendTime, uint64_t /*ulContentID*/,
                                           bool bAutoTranslate) {
  m_iDataIndex = iDataIndex;
  m_kChatTitle = std::make_shared<LC_ChatTitle>();
  m_kChatTitle->m_kChatContent = kContent;
  m_kChatTitle->m_ulSenderID = ulSenderID;
  m_kChatTitle->m_ulSendTime = ulSendTime;
  m_kChatTitle->m_eChatContentType = Protocol::ChatContentType::CCT_SINGLE_CHAT;
  Setpro_Translate(bAutoTranslate);
  _refresh();
}

void Describe(engine::Class<UI_Component_Chat_Single>& type) {
  type.Base<UI_Component_Chat_InlieTextBase>();
}
void Describe(engine::Class<UI_Component_Chat_Single_Own>& type) {
  type.Base<UI_Component_Chat_Single>();
}
void Describe(engine::Class<UI_Component_Chat_Single_Face>& type) {
  type.Base<UI_Component_ChatBase>();
}
void Describe(engine::Class<UI_Component_Chat_Emoji>& type) {
  type.Base<UI_Component_ChatBase>();
}
