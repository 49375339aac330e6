#include "chat/window/UI_System_ChatTools.h"

#include "chat/ChatWidgets.h"
#include "chat/window/UI_Component_Chat_League.h"
#include "engine/core/Class.h"
#include "ui/core/UI_Manager.h"
#include "util/UT_ClipboardTools.h"

static constexpr const char* screenId = "UI_SYSTEM_CHAT_TOOLS";

void UI_System_ChatTools::Open(UI_Component_ChatBase* kItem, Title kTitle, Reply kReply,
                               engine::Vector3 kPosition, ReplyCallback kOnReply) {
  const auto show = [=](engine::SceneObject* root) {
    if (const auto tools = root->Get<UI_System_ChatTools>())
      tools->ShowTools(kPosition, kItem, kTitle, kReply, kOnReply);
  };
  UI_Manager::Instance()->LoadUISystem(screenId, UI_Manager::LoadCallback(kItem, show));
}

void UI_System_ChatTools::Close() {
  if (UI_Manager::Instance()->IsUIOpened(screenId)) UI_Manager::Instance()->UnLoadUISystem(screenId);
}

bool UI_System_ChatTools::HoldMessage(const engine::RowList& kList) {
  return (kList.IsTouched() && !kList.IsDragged()) || UI_Manager::Instance()->IsUIOpened(screenId);
}

const ChatRecord& UI_System_ChatTools::_record() const {
  static const ChatRecord none;
  if (m_kChatTitle) return *m_kChatTitle;
  return m_kChatReply ? *m_kChatReply : none;
}

void UI_System_ChatTools::ShowTools(engine::Vector3 kPosition, UI_Component_ChatBase* kItem, Title kTitle,
                                    Reply kReply, ReplyCallback kOnReply, HideCallback kOnHide) {
  m_kComponent = kItem;
  m_iDataIndex = kItem->pro_DataIndex();
  m_kChatTitle = std::move(kTitle);
  m_kChatReply = std::move(kReply);
  m_kReplyCallback = std::move(kOnReply);
  m_kHideCallback = std::move(kOnHide);
  m_kBackground->GetTransform().SetPosition(kPosition);
  m_kReportButton->Owner()->SetActive(!chat_ui::IsPlayer(_record().m_ulSenderID));
  m_kReplyButton->Owner()->SetActive(
      _record().m_iChatChannel == int32_t(Protocol::ChatChannelType::CT_WORLD) && kItem->pro_NeedReply());
  _refreshLine();
  // A long message may begin above the screen; then they open at the finger.
  engine::RectTransform& menu = m_kBackground->GetRect();
  if (menu.Corners()[1].y > Owner()->GetRect()->Corners()[1].y)
    menu.SetPosition({kPosition.x, chat_ui::HeightOfPointer(), kPosition.z});
}

void UI_System_ChatTools::_refreshLine() {
  constexpr float widths[] = {140, 140, 270, 402.5f};  // by the number of buttons
  constexpr engine::Vector2 positions[] = {{5, 5}, {137.5f, 5}, {270, 5}};
  size_t shown = 0;
  for (const auto& button : {m_kReportButton, m_kReplyButton, m_kCopyButton})
    if (button->Owner()->ActiveSelf()) ++shown;
  for (size_t i = 0; i < m_kLine.size(); ++i) m_kLine[i]->SetActive(i + 1 < shown);
  m_kBackground->GetRect().SetSizeDelta({widths[shown], 120});

  // Over the player's own messages it opens to the left, and what is on the buttons is turned back.
  const bool isMirrored = dynamic_cast<UI_Component_Chat_League_Own*>(m_kComponent.Get());
  const auto mirror = [&](engine::Transform* part) {
    if (isMirrored && part) part->SetLocalScale({-1, 1, 1});
  };
  size_t placed = 0;
  for (engine::Transform* child : m_kRectTransform->Children()) {
    const auto button = child->Get<engine::Button>();
    if (!button || !child->Owner()->ActiveSelf() || placed == std::size(positions)) continue;
    button->GetRect().SetAnchoredPosition(positions[placed++]);
    mirror(child->Child("Image"));
    mirror(child->Child("Text"));
  }
  mirror(&m_kBackground->GetTransform());
}

void UI_System_ChatTools::OnButtonReport() {
  chat_ui::OpenReport(_record().m_ulSenderID, _record().m_kChatContent);
  OnButtonExit();
}

void UI_System_ChatTools::OnButtonReply() {
  m_kReplyCallback(m_iDataIndex, m_kChatTitle, m_kChatReply);
  OnButtonExit();
}

void UI_System_ChatTools::OnButtonCopy() {
  UT_ClipboardTools::Copy(_record().m_kChatContent);
  OnButtonExit();
}

void UI_System_ChatTools::OnButtonExit() {
  Close();
  std::exchange(m_kHideCallback, {})(m_kComponent);
  m_iDataIndex = -1;
  m_kChatTitle = nullptr;
  m_kChatReply = nullptr;
  m_kComponent = nullptr;
  m_kReplyCallback = {};
}

void Describe(engine::Class<UI_System_ChatTools>& type) {
  using T = UI_System_ChatTools;
  type.Base<UI_Base>()
      .Field<&T::m_kBackground>()
      .Field<&T::m_kReportButton>()
      .Field<&T::m_kReplyButton>()
      .Field<&T::m_kCopyButton>()
      .Field<&T::m_kLine>()
      .Field<&T::m_kRectTransform>()
      .Method<&T::OnButtonReport>()
      .Method<&T::OnButtonReply>()
      .Method<&T::OnButtonCopy>()
      .Method<&T::OnButtonExit>();
}
