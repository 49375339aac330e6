#pragma once

#include "chat/window/UI_Component_Chat_InlieTextBase.h"

// A reply to a topic.
class UI_Component_Chat_World_Reply : public UI_Component_Chat_InlieTextBase {
 public:
  static constexpr float BACKGROUND_HEIGHT = 220;  // with one line of text

  void SetLineEnable(bool bShown) { m_kBottomLine->Owner()->SetActive(bShown); }
  float GetHeightOffset() const;  // beyond BACKGROUND_HEIGHT

  void OnShortProcessHandler() override { _click(); }
  void OnLongPressHandler() override { _longPress(); }

 private:
  friend void Describe(engine::Class<UI_Component_Chat_World_Reply>& type);

  void _refreshChatReply() override;
  void _textDirtyVerticesCallback() override { _fitCard(BACKGROUND_HEIGHT); }

  engine::Ref<engine::Image> m_kBottomLine;
};
