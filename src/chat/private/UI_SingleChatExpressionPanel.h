#pragma once

#include "chat/ChatWidgets.h"
#include "engine/ui/widgets/InputField.h"

// The faces of the private chat. While it shows, the player writes in a field of its own.
class UI_SingleChatExpressionPanel : public engine::Behaviour {
 public:
  enum EXPRESSION_PAGE_TYPE : int32_t { EPT_NONE = -1, EPT_SYSTEM_EXPRESSION = 0, EPT_CUSTOM_EXPRESSION = 1 };
  using SelectCallback = engine::Callback<void(std::string kText)>;
  using SendCallback = engine::Callback<bool(std::string kText)>;  // whether it was sent

  // kSelectCallback gets what is still in the field when it hides.
  void Show(SelectCallback kSelectCallback, SendCallback kSendCallback,
            engine::Callback<void()> kEndEditorCallback, const std::string& strText);
  void Hide();
  void UnInit();

  // ---- Bound in the layout
  void OnButtonPage(engine::SceneObject* kBtn);
  void OnSelectPageCallback(int32_t iPageIndex) { chat_ui::MarkPointer(m_kPointer, iPageIndex); }
  void OnChooseExpression(engine::SceneObject* kObj);
  void OnButtonSend();
  void OnButtonText() { Hide(); }
  void OnButtonVoice() {}  // there are no voice messages
  void OnEndEditor() { m_kEndEditorCallback(); }

 private:
  friend void Describe(engine::Class<UI_SingleChatExpressionPanel>& type);

  chat_ui::Nodes m_kPageNode;
  chat_ui::Images m_kPageBtnBackgroup;
  chat_ui::Nodes m_kSystemExNodes;  // the sheets of the first page,
  chat_ui::Images m_kPointer;       // and a dot for each
  engine::Ref<engine::InputField> m_kInput;

  SelectCallback m_kSelectCallBack;
  SendCallback m_kSendCallback;
  engine::Callback<void()> m_kEndEditorCallback;
};
