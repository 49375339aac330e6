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
  // Shows the text as it is, without reading its tags.
  void RefreshContent() override;
  void OnTextHrefHandler(const Link& kLink) override { _followLink(*kLink); }
  // The button switches the translation; with bAutoTranslate it follows the chat's setting.
  void OnButtonTranslate(bool bAutoTranslate);

 protected:
  void _setContent(std::string kContent) override;
  void _setTranslateText() override;
  virtual void _textDirtyVerticesCallback() {}  // only while there is a text
  virtual void _onSenderShown() {}
  void _updateLogic() override;

  // The display form of the message, or of its translation if that is wanted and known.
  std::string _wantedContent() const;
  virtual bool _isSystems() const { return GetSenderUID() == 0; }
  void _showSender();
  void _showSendTime();

  // ---- For rows on a card: it grows with the text, from that height for one line.
  void _fitCard(float fOneLineHeight);

  // ---- For rows with a bubble, which grows away from the head
  void _showMessage();
  void _fitOthersBubble();
  void _fitOwnBubble();

  engine::Ref<InlineText> m_kInlieText;
  engine::Ref<engine::SceneObject> m_kTranslateNode;

 private:
  friend void Describe(engine::Class<UI_Component_Chat_InlieTextBase>& type);

  static constexpr float m_fOneLineTextHeight = 65, m_fContentBackgroundHeight = 80, m_fContentMinWidth = 80;

  void OnEnabled() override;
  void OnDisabled() override;
  void _onTextChanged();
  bool _isPurchase() const;
  const std::string& _wantedText() const;
  std::string _shownName(const ChatRecord& kSender) const;
  void _showSystemAsSender();
  void _onUserInfo(const std::shared_ptr<Protocol::ST_CharSimpleInfo>& kInfo);
  void _learn(const Protocol::ST_CharSimpleInfo& kInfo) const;
  float _roomBesideBubble(float fTextWidth) const;
  void _placeText();

  engine::Ref<engine::RectTransform> m_kInlieTextRect, m_kContentBackground;
  engine::Ref<InlineManager> m_kInlineManager;
  engine::Ref<engine::Image> m_kTranslateIcon;
};
