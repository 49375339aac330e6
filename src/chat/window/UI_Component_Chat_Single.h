#pragma once

#include "chat/window/UI_Component_Chat_InlieTextBase.h"

// Rows for a chat between two players, in the manner of the public chat. Content may carry them, but no page
// makes them: UI_SingleChat has rows of its own.

// The partner's line.
class UI_Component_Chat_Single : public UI_Component_Chat_InlieTextBase {
 public:
  using UI_Component_Chat_InlieTextBase::SetChatData;
  void SetChatData(int32_t iDataIndex, const std::string& kContent, uint64_t ulSenderID, uint64_t ulSendTime,
                   uint64_t ulContentID, bool bAutoTranslate);

  void OnLongPressHandler() override { _longPressUnlessSystem(); }

 private:
  friend void Describe(engine::Class<UI_Component_Chat_Single>& type);
  void _refreshChatTitle() override { _showMessage(); }
  void _textDirtyVerticesCallback() override { _fitOthersBubble(); }
};

// The player's own.
class UI_Component_Chat_Single_Own : public UI_Component_Chat_Single {
  friend void Describe(engine::Class<UI_Component_Chat_Single_Own>& type);
  void _textDirtyVerticesCallback() override { _fitOwnBubble(); }
};

// Rows without a text.
class UI_Component_Chat_Single_Face : public UI_Component_ChatBase {
  friend void Describe(engine::Class<UI_Component_Chat_Single_Face>& type);
};
class UI_Component_Chat_Emoji : public UI_Component_ChatBase {
  friend void Describe(engine::Class<UI_Component_Chat_Emoji>& type);
};
