#pragma once

#include "chat/window/UI_Component_Chat_InlieTextBase.h"

// A message of a stream, in a bubble: another player's.
class UI_Component_Chat_League : public UI_Component_Chat_InlieTextBase {
 public:
  void OnLongPressHandler() override { _longPressUnlessSystem(); }

 private:
  friend void Describe(engine::Class<UI_Component_Chat_League>& type);

  void _refreshChatTitle() override { _showMessage(); }
  void _textDirtyVerticesCallback() override { _fitOthersBubble(); }
  void _onSenderShown() override { _refreshTopBackground(); }
  void _refreshTopBackground();

  engine::Ref<engine::Image> m_kTopTitleBackground;  // behind the name
};

// The player's own.
class UI_Component_Chat_League_Own : public UI_Component_Chat_League {
  friend void Describe(engine::Class<UI_Component_Chat_League_Own>& type);
  void _textDirtyVerticesCallback() override { _fitOwnBubble(); }
};

// The system's.
class UI_Component_Chat_League_System : public UI_Component_Chat_League {
  friend void Describe(engine::Class<UI_Component_Chat_League_System>& type);
  void _textDirtyVerticesCallback() override;
};
