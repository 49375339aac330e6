#include "chat/window/UI_Page_Chat_World_Editor.h"

#include <unicode/utf16.h>

#include <algorithm>

#include "chat/window/UI_System_ChatTools.h"
#include "engine/codecs/Unicode.h"
#include "engine/core/Class.h"
#include "net/NW_Request.h"
#include "ui/core/UI_TipManager.h"

using Chat = LC_ChatController;
using Editor = UI_Page_Chat_World_Editor;

// So many 16-bit units, or less where that would split a character or a face.
static std::string Beginning(const std::string& text, int32_t length) {
  const std::u16string all = engine::ToUtf16(text);
  std::u16string units = all.substr(0, static_cast<size_t>(std::max(length, 0)));
  const size_t face = units.empty() ? all.npos : all.rfind(u"<#", units.size() - 1);
  if (face != all.npos && units.find(u'>', face) == units.npos && all.find(u'>', face) != all.npos)
    units.resize(face);
  if (!units.empty() && U16_IS_LEAD(units.back())) units.pop_back();
  return engine::ToUtf8(units);
}

void Editor::Init() {
  UI_PageBase::Init();
  m_kExpressionPanel->Init();
  m_kDefaultPos = m_kBottomNode->AnchoredPosition();
}

void Editor::UnInit() {
  UI_PageBase::UnInit();
  m_kExpressionPanel->UnInit();
}

void Editor::Show(const engine::Value::List& args) {
  UI_PageBase::Show(args);
  UI_System_ChatTools::Close();
  m_eSubChannel = Protocol::WorldChannelType{static_cast<int32_t>(args.at(0).Integer())};
  chat_ui::ContinueTyping(m_kInput, {});
  OnInputValueChange({});
}

void Editor::Hide() {
  UI_PageBase::Hide();
  if (m_kExpressionPanel->pro_Visable()) _lowerInput();
  m_kExitExpreButton->SetActive(false);
  m_kExpressionPanel->Hide();
}

void Editor::OnInputValueChange(std::string kText) {
  constexpr int32_t faceLength = 6;
  const int32_t limit = Chat::Instance()->pro_WorldChannelContentLimit();
  int32_t faces = 0, ofFaces = 0;
  const int32_t length = Chat::GetChatInputLength(kText, faces, ofFaces);
  if (length > limit) return m_kInput->SetContent(Beginning(kText, limit + ofFaces - faceLength * faces));
  m_kTextLimit->SetContent(std::to_string(limit - length));
}

void Editor::OnButtonExpression() {
  if (m_kExpressionPanel->pro_Visable()) return m_kExpressionPanel->EndEditor();
  m_kExpressionPanel->Show({});
  m_kExpressionPanel->SetExpression(engine::Bind<&Editor::_onExpression>(this),
                                    engine::Bind<&Editor::_lowerInput>(this));
  m_kBottomNode->SetAnchoredPosition(m_kDefaultPos + engine::Vector2{0, m_kExpressionPanel->pro_Height()});
  m_kExitExpreButton->SetActive(true);
}

void Editor::_onExpression(const std::string& kTag) {
  if (Chat::GetChatInputLength(m_kInput->Content()) < Chat::Instance()->pro_WorldChannelContentLimit())
    m_kInput->SetContent(m_kInput->Content() + kTag);
}

void Editor::_lowerInput() {
  m_kBottomNode->SetAnchoredPosition(m_kDefaultPos);
  m_kExitExpreButton->SetActive(false);
}

void Editor::OnButtonPublish() {
  constexpr int32_t textEmptyTopic = 11000387;
  if (engine::IsBlank(m_kInput->Content())) return UI_TipManager::Instance()->RegisterTipTask(textEmptyTopic);
  if (m_kSentText.MustWait()) return;
  constexpr auto board = Protocol::ChatChannelType::CT_WORLD;
  Chat::Instance()->SendChatTitleMessage(
      board, m_eSubChannel, Protocol::ChatContentType::CCT_CONTEXT, m_kInput->Content(),
      m_kSentText.Send(m_kInput, {board, 0}, engine::Bind<&Editor::Hide>(this)));
}

void Describe(engine::Class<UI_Page_Chat_World_Editor>& type) {
  type.Base<UI_PageBase>()
      .Field<&Editor::m_kInput>()
      .Field<&Editor::m_kTextLimit>()
      .Field<&Editor::m_kExpressionPanel>()
      .Field<&Editor::m_kExitExpreButton>()
      .Field<&Editor::m_kBottomNode>()
      .Method<&Editor::OnButtonCancel>()
      .Method<&Editor::OnButtonPublish>()
      .Method<&Editor::OnButtonExpression>()
      .Method<&Editor::OnInputValueChange>();
}
