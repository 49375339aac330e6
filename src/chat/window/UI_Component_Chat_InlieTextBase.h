#pragma once

#include "chat/window/UI_Component_ChatBase.h"

namespace Protocol {
struct ST_CharSimpleInfo;
}

// A row whose message is a text with faces and links. It takes its height from that text, each time it is
// laid out.
class UI_Component_Chat_InlieTextBase : public UI_Component_ChatBase {
 public:
  void ReUse() override;
  // Shows the stored text or its translation as it is, without reading its tags.
  void RefreshContent() override;
  void OnTextHrefHandler(const Link& kLink) override { _followLink(*kLink); }
  // The button switches the translation; with bAutoTranslate it follows the chat's setting.
  void OnButtonTranslate(bool bAutoTranslate);

 protected:
  void _setContent(std::string kContent) override;
  void _setTranslateText() override;
  virtual void _textDirtyVerticesCallback() {}  // only while there is a text
  virtual void _onSenderShown() {}

  // The display form of the message, or of its translation while that is wanted: empty until it has come.
  std::string _wantedContent() const;
  void _showSender(const ChatRecord& kSender);
  void _showSystemAsSender();
  void _showSendTime();

  // ---- For rows on a card: it grows with the text, from that height for one line.
  void _fitCard(float fOneLineHeight);

  // ---- For rows with a bubble, which grows away from the head
  void _showMessage(std::string kContent);  // its sender is asked for
  void _fitOthersBubble(float fTextTop);
  void _fitOwnBubble(float fTextTop);
  float _plainTextTop(float fOfOneLine) const;

  engine::Ref<InlineText> m_kInlieText;
  engine::Ref<engine::SceneObject> m_kTranslateNode;

 private:
  friend void Describe(engine::Class<UI_Component_Chat_InlieTextBase>& type);

  static constexpr float m_fOneLineTextHeight = 65, m_fContentBackgroundHeight = 80, m_fContentMinWidth = 80;

  void OnEnabled() override;
  void OnDisabled() override;
  void _onTextChanged();
  bool _isPurchase() const;
  std::string _shownName(const ChatRecord& kSender) const;
  void _onUserInfo(const std::shared_ptr<Protocol::ST_CharSimpleInfo>& kInfo);
  float _roomBesideBubble(float fTextWidth) const;
  void _placeText(float fTop);

  engine::Ref<engine::RectTransform> m_kInlieTextRect, m_kContentBackground;
  engine::Ref<InlineManager> m_kInlineManager;
  engine::Ref<engine::Image> m_kTranslateIcon;
};
