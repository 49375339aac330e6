#pragma once

#include <vector>

#include "chat/window/UI_Component_ChatBase.h"
#include "engine/ui/widgets/Button.h"

// What can be done with a message that the player holds: report it, reply to it, copy it.
class UI_System_ChatTools : public UI_Base {
 public:
  using Title = LC_ChatController::Title;
  using Reply = LC_ChatController::Reply;
  using ReplyCallback = engine::Callback<void(int32_t iDataIndex, Title, Reply)>;
  using HideCallback = engine::Callback<void(UI_Component_ChatBase*)>;

  // For a row's long press. While it is open it stays with its message.
  static void Open(UI_Component_ChatBase* kItem, Title kTitle, Reply kReply, engine::Vector3 kPosition,
                   ReplyCallback kOnReply = {});
  static void Close();
  // Whether a message of the list is pressed, or one's tools are open. News wait then, for nothing may move.
  static bool HoldMessage(const engine::RowList& kList);

  // One of the two records is null. kOnHide is told when one of its buttons closes it.
  void ShowTools(engine::Vector3 kPosition, UI_Component_ChatBase* kItem, Title kTitle, Reply kReply,
                 ReplyCallback kOnReply = {}, HideCallback kOnHide = {});

  // ---- Bound in the layout
  void OnButtonReport();
  void OnButtonReply();
  void OnButtonCopy();
  void OnButtonExit();

 private:
  friend void Describe(engine::Class<UI_System_ChatTools>& type);

  const ChatRecord& _record() const;  // an empty one without a message
  void _refreshLine();

  engine::Ref<engine::Image> m_kBackground;
  engine::Ref<engine::Button> m_kReportButton, m_kReplyButton, m_kCopyButton;
  std::vector<engine::Ref<engine::SceneObject>> m_kLine;  // between the buttons
  engine::Ref<engine::RectTransform> m_kRectTransform;    // holds the buttons

  int32_t m_iDataIndex = -1;
  Title m_kChatTitle;
  Reply m_kChatReply;
  engine::Ref<UI_Component_ChatBase> m_kComponent;
  ReplyCallback m_kReplyCallback;
  HideCallback m_kHideCallback;
};
