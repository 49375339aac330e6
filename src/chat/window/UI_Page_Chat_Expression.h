#pragma once

#include "chat/ChatWidgets.h"
#include "ui/core/UI_PageBase.h"

// The faces that the player can put into a text of the public chat.
class UI_Page_Chat_Expression : public UI_PageBase {
 public:
  enum EXPRESSION_PAGE_TYPE : int32_t { EPT_NONE = -1, EPT_SYSTEM_EXPRESSION = 0, EPT_CUSTOM_EXPRESSION = 1 };
  using SelectCallback = engine::Callback<void(const std::string& kTag)>;

  void Init() override;  // it stays as visible as it is
  void Show(const engine::Value::List& args) override;
  void UnInit() override;
  void ReUse() { SetExpression({}, {}); }

  // After Show. kOnEnd is told when it closes itself.
  void SetExpression(SelectCallback kOnSelect, engine::Callback<void()> kOnEnd);
  float pro_Height() const { return m_kNode->Size().y; }

  // ---- Bound in the layout
  void OnButtonPage(engine::SceneObject* kButton);
  void OnSelectPageCallback(int32_t iIndex) { chat_ui::MarkPointer(m_kPointer, iIndex); }
  void OnChooseExpression(engine::SceneObject* kPicture);
  void EndEditor();
  void OnButtonSend() {}  // the page that holds it sends

 private:
  friend void Describe(engine::Class<UI_Page_Chat_Expression>& type);

  engine::Ref<engine::RectTransform> m_kNode;
  chat_ui::Nodes m_kPageNode;
  chat_ui::Images m_kPageBtnBackgroup;
  chat_ui::Nodes m_kSystemExNodes;  // the sheets of the first page,
  chat_ui::Images m_kPointer;       // and a dot for each

  int32_t m_eCurPage = EPT_NONE;  // as the layout has it
  SelectCallback m_kSelectCallback;
  engine::Callback<void()> m_kEndEditorCallback;
};
