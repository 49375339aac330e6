#include "chat/window/UI_Page_Chat_Expression.h"

#include <utility>

#include "engine/core/Class.h"

void UI_Page_Chat_Expression::Init() {
  if (!std::exchange(m_bInit, true)) chat_ui::ShowPointers(m_kPointer, m_kSystemExNodes.size());
}

void UI_Page_Chat_Expression::Show(const engine::Value::List& args) {
  UI_PageBase::Show(args);
  ReUse();
}

void UI_Page_Chat_Expression::UnInit() {
  UI_PageBase::UnInit();
  ReUse();
}

void UI_Page_Chat_Expression::SetExpression(SelectCallback kOnSelect, engine::Callback<void()> kOnEnd) {
  m_kSelectCallback = std::move(kOnSelect);
  m_kEndEditorCallback = std::move(kOnEnd);
}

void UI_Page_Chat_Expression::OnButtonPage(engine::SceneObject* kButton) {
  const int32_t page = chat_ui::NumberInName(*kButton);
  if (std::exchange(m_eCurPage, page) != page) chat_ui::ShowPage(m_kPageNode, m_kPageBtnBackgroup, page);
}

void UI_Page_Chat_Expression::OnChooseExpression(engine::SceneObject* kPicture) {
  if (const std::string tag = chat_ui::FaceTag(*kPicture); !tag.empty()) m_kSelectCallback(tag);
}

void UI_Page_Chat_Expression::EndEditor() {
  m_kEndEditorCallback();
  Hide();
}

void Describe(engine::Class<UI_Page_Chat_Expression>& type) {
  using T = UI_Page_Chat_Expression;
  type.Base<UI_PageBase>()
      .Field<&T::m_kNode>()
      .Field<&T::m_kPageNode>()
      .Field<&T::m_kPageBtnBackgroup>()
      .Field<&T::m_kSystemExNodes>()
      .Field<&T::m_kPointer>()
      .Method<&T::OnButtonPage>()
      .Method<&T::OnSelectPageCallback>()
      .Method<&T::OnChooseExpression>()
      .Method<&T::EndEditor>()
      .Method<&T::OnButtonSend>();
}
