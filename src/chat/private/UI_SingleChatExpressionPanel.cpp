#include "chat/private/UI_SingleChatExpressionPanel.h"

#include "engine/codecs/Text.h"
#include "engine/core/Class.h"

using Panel = UI_SingleChatExpressionPanel;

void Panel::Show(SelectCallback kSelectCallback, SendCallback kSendCallback,
                 engine::Callback<void()> kEndEditorCallback, const std::string& strText) {
  chat_ui::ShowPointers(m_kPointer, m_kSystemExNodes.size());
  m_kSelectCallBack = std::move(kSelectCallback);
  m_kSendCallback = std::move(kSendCallback);
  m_kEndEditorCallback = std::move(kEndEditorCallback);
  Owner()->SetActive(true);
  m_kInput->SetContent(strText);
  chat_ui::ShowPage(m_kPageNode, m_kPageBtnBackgroup, EPT_SYSTEM_EXPRESSION);
}

void Panel::Hide() {
  Owner()->SetActive(false);
  if (!m_kInput->Content().empty()) m_kSelectCallBack(m_kInput->Content());
}

void Panel::UnInit() {
  m_kSelectCallBack = {};
  m_kSendCallback = {};
}

void Panel::OnButtonPage(engine::SceneObject* kBtn) {
  chat_ui::ShowPage(m_kPageNode, m_kPageBtnBackgroup, chat_ui::NumberInName(*kBtn));
}

void Panel::OnChooseExpression(engine::SceneObject* kObj) {
  chat_ui::ContinueTyping(m_kInput, m_kInput->Content() + chat_ui::FaceTag(*kObj));
}

void Panel::OnButtonSend() {
  const std::string text(engine::Trim(m_kInput->Content()));
  if (text.empty() || !m_kSendCallback(text)) return;
  m_kInput->SetContent({});
  Hide();
}

void Describe(engine::Class<UI_SingleChatExpressionPanel>& type) {
  type.Base<engine::Behaviour>()
      .Field<&Panel::m_kPageNode>()
      .Field<&Panel::m_kPageBtnBackgroup>()
      .Field<&Panel::m_kSystemExNodes>()
      .Field<&Panel::m_kPointer>()
      .Field<&Panel::m_kInput>()
      .Method<&Panel::OnButtonPage>()
      .Method<&Panel::OnSelectPageCallback>()
      .Method<&Panel::OnChooseExpression>()
      .Method<&Panel::OnButtonSend>()
      .Method<&Panel::OnButtonText>()
      .Method<&Panel::OnButtonVoice>()
      .Method<&Panel::OnEndEditor>();
}
