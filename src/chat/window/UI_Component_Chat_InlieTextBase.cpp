#include "chat/window/UI_Component_Chat_InlieTextBase.h"

#include <algorithm>

#include "app/time/UT_TimeManager.h"
#include "chat/ChatWidgets.h"
#include "chat/public/ChatMarkup.h"
#include "config/LC_DBHelper.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "stores/LC_UserInfoManager.h"
#include "stores/player/AS_UserInfo.h"
#include "ui/helpers/UI_Helper.h"
#include "util/UT_Math.h"

using engine::Concat;
using enum Protocol::ChatChannelType;
using Item = UI_Component_Chat_InlieTextBase;

void Item::OnEnabled() {
  m_kInlieText->VerticesChanged.Add(engine::Bind<&Item::_onTextChanged>(this));
  LC_UserInfoManager::Instance()->Changed.Add(engine::Bind<&Item::_onUserInfo>(this));
}

void Item::OnDisabled() {
  if (m_kInlieText) m_kInlieText->VerticesChanged.Remove(engine::Bind<&Item::_onTextChanged>(this));
  LC_UserInfoManager::Instance()->Changed.Remove(engine::Bind<&Item::_onUserInfo>(this));
}

void Item::ReUse() {
  UI_Component_ChatBase::ReUse();
  m_kInlineManager->ClearAllSprites();
  m_kInlieText->SetContent({});
}

// ---------------------------------------------------------------- the text

bool Item::_isPurchase() const {
  return m_kChatTitle && m_kChatTitle->m_eChatContentType == Protocol::ChatContentType::CCT_PURCHASE;
}

const std::string& Item::_wantedText() const {
  const ChatRecord& record = *_record();
  return m_bTranslateState && !record.m_kTranslateResult.empty() ? record.m_kTranslateResult
                                                                 : record.m_kChatContent;
}

std::string Item::_wantedContent() const {
  return LC_ChatController::Instance()->ParseChatContent(_wantedText(), 0);
}

void Item::_setContent(std::string kContent) {
  m_kInlieText->SetHrefColor(m_kLinks.m_ulReportMailID != 0, m_kLinks.m_iPositionTileID > 0);
  if (_isPurchase())
    if (const auto parts = engine::Split(m_kChatTitle->m_kChatContent, '|'); parts.size() >= 3)
      kContent = LC_DBHelper::GetString(
          UT_Math::ParseInt(parts[0]),
          {LC_DBHelper::GetItemName(UT_Math::ParseInt(parts[1])), std::string(parts[2])});

  std::string target = m_kLinks.m_sTargetName;
  if (!target.empty() && m_kLinks.m_sIsTargetLanID == "true")
    target = LC_DBHelper::GetString(UT_Math::ParseInt(target));
  if (!target.empty()) kContent = Concat(engine::ReplaceAll(kContent, "]", ":"), target, "]");

  m_kInlieText->ActiveText();
  m_kInlieText->SetContent(markup::WithoutSizeTags(kContent));
}

void Item::RefreshContent() {
  if (_record()) _setContent(_wantedText());
  _setTranslateText();
}

void Item::_setTranslateText() {
  if (!m_kTranslateIcon) return;
  chat_ui::SetSprite(m_kTranslateIcon, "UI3_2Atlas",
                     m_bTranslateState ? "UI_chat_icon_translate_2" : "UI_chat_icon_translate");
  m_kTranslateIcon->SetNativeSize();
}

void Item::OnButtonTranslate(bool bAutoTranslate) {
  if (m_kInlieText->Content().empty() || GetSenderUID() == 0) return;
  const LC_ChatController& chat = *LC_ChatController::Instance();
  Setpro_Translate(bAutoTranslate ? chat.pro_AutoTranslate() : !m_bTranslateState);
  if (_isPurchase()) return;
  if (m_bTranslateState) return _requestTranslate();
  _setTranslateText();
  _setContent(chat.ParseSystemMessage(_wantedContent()));
}

// ---------------------------------------------------------------- the sender

std::string Item::_shownName(const ChatRecord& kSender) const {
  const std::string name = markup::Plain(kSender.m_kPlayerName), nick = markup::Plain(kSender.m_kNickName);
  if (m_eChatChannel == CT_WORLD || m_eChatChannel == CT_WORLD_WX)
    return kSender.m_kLeagueName.empty()
               ? name
               : Concat("<color=#78390d>[", markup::Plain(kSender.m_kLeagueName), "]</color> ", name);
  if (m_eChatChannel != CT_ALLIANCE) return {};
  const bool isOwn = m_kChatTitle && chat_ui::IsPlayer(m_kChatTitle->m_ulSenderID);
  const std::string shown = Concat(isOwn ? "<color=#c0d8f4>" : "<color=#81bcff>", name, "</color>");
  return nick.empty() ? shown
                      : Concat(shown, isOwn ? "<color=#80c99c> " : "<color=#8293a5>  ", nick, "</color>");
}

// As the message tells of him, until more is known.
void Item::_showSender() {
  if (!m_bPageOpen || !m_kSenderName || !m_kHeadTexture || !m_kHeadBoxTexture) return;
  if (_isSystems()) return _showSystemAsSender();
  if (const auto info = LC_UserInfoManager::Instance()->Find(GetSenderUID())) _learn(*info);
  const ChatRecord& sender = *_record();
  m_kSenderName->SetContent(_shownName(sender));
  chat_ui::ShowHead(m_kHeadTexture, sender.m_kHeadURL, sender.m_kLordIcon);
  UI_Helper::SetTexture(m_kHeadBoxTexture, chat_ui::FrameTexture(sender.m_uiHeadBoxID), false);
  if (m_kKingWarTitle) {
    const int32_t title = sender.m_KingWarTitle;
    const auto* row = title != 0 ? LC_DBHelper::Instance()->GetMircleTitleConfig(title) : nullptr;
    m_kKingWarTitle->Owner()->SetActive(row != nullptr);
    if (row)
      chat_ui::SetSprite(m_kKingWarTitle, std::string(row->TitleiconType), std::string(row->TitleIcon));
  }
  _onSenderShown();
}

void Item::_showSystemAsSender() {
  constexpr int32_t textSystem = 11000346;
  chat_ui::ShowHead(m_kHeadTexture, {}, {});
  UI_Helper::SetTexture(m_kHeadBoxTexture, chat_ui::defaultFrame, false);
  if (m_kKingWarTitle) m_kKingWarTitle->Owner()->SetActive(false);
  m_kSenderName->SetContent(LC_DBHelper::GetString(textSystem));
  _onSenderShown();
}

void Item::_showSendTime() {
  m_kSenderTime->SetContent(UT_TimeManager::Instance()->ParseTimeOffsetWithState(_record()->m_ulSendTime));
}

void Item::_onUserInfo(const LC_UserInfoManager::Info& kInfo) {
  if (_record() && kInfo->userId == GetSenderUID()) _showSender();
}

void Item::_updateLogic() {
  UI_Component_ChatBase::_updateLogic();
  if (GetSenderUID() != 0) LC_UserInfoManager::Instance()->KeepFresh(GetSenderUID());
  if (m_eChatChannel == CT_WORLD && _record()) _showSendTime();  // streams have rows for pauses instead
}

void Item::_learn(const Protocol::ST_CharSimpleInfo& kInfo) const {
  ChatRecord& sender = *_record();
  sender.m_kPlayerName = kInfo.charName;
  sender.m_kNickName = kInfo.nickName;
  sender.m_kLeagueName = kInfo.leagueName;
  sender.m_kHeadURL = _isOthers() ? kInfo.avatar : Store<AS_UserInfo>()->GetAvatarUrl();
  sender.m_kLordIcon = chat_ui::HeadTexture(static_cast<int32_t>(kInfo.commanderID));
  sender.m_uiHeadBoxID = kInfo.avatarBoxID;
  sender.m_KingWarTitle = kInfo.kingwartitle;
}

void Item::_showMessage() {
  const std::string content = _wantedContent();
  _parseChatHref(content);
  UI_Helper::SetActive(m_kTranslateNode, _isOthers());
  _showSender();
  _setContent(GetSenderUID() != 0
                  ? content
                  : LC_ChatController::Instance()->ParseSystemMessage(m_kChatTitle->m_kChatContent));
}

// ---------------------------------------------------------------- sizes

void Item::_onTextChanged() {
  if (!m_kInlieText->Content().empty()) _textDirtyVerticesCallback();
}

void Item::_fitCard(float fOneLineHeight) {
  const float more = std::max(m_kInlieText->PreferredHeight() - m_fOneLineTextHeight, 0.0f);
  m_kInlieTextRect->SetHeight(m_fOneLineTextHeight + more);
  m_kContentBackground->SetHeight(m_fContentBackgroundHeight + more);
  m_kMainNodeRectTransform->SetHeight(fOneLineHeight + more);
  m_kLayoutElement->SetPreferredHeight(fOneLineHeight + more);
}

float Item::_roomBesideBubble(float fTextWidth) const {
  constexpr float padding = 60, besideHead = 30;
  return m_kMainNodeRectTransform->Size().x - m_kHeadBoxTexture->GetRect().Size().x - besideHead - padding -
         fTextWidth;
}

// In the middle of the bubble, which is lower than its row by the name above it and the gap below.
void Item::_placeText() {
  constexpr float aroundBubble = 55, leastRow = 145, faceAboveLetters = 6;
  const float text = m_kInlieText->PreferredHeight(), row = std::max(text + 90, leastRow);
  const float top = (row - aroundBubble - text) / 2 - (m_kInlieText->pro_Expression() ? faceAboveLetters : 0);
  m_kInlieTextRect->SetAnchoredPosition({m_kInlieTextRect->AnchoredPosition().x, -top});
  m_kLayoutElement->SetPreferredHeight(row);
}

void Item::_fitOthersBubble() {
  const float width = std::max(m_fContentMinWidth, m_kInlieText->PreferredWidth());
  m_kContentBackground->SetOffsetMax({-std::max(145.0f, _roomBesideBubble(width)), -40});
  if (UI_Helper::GetActive(m_kTranslateNode)) {
    engine::Transform& button = m_kTranslateNode->GetTransform();
    const float bubbleEnd = m_kContentBackground->LocalPosition().x + m_kContentBackground->Size().x;
    button.SetLocalPosition({bubbleEnd + 36, button.LocalPosition().y, 0});
  }
  _placeText();
}

void Item::_fitOwnBubble() {
  const float width = std::max(m_fContentMinWidth, m_kInlieText->PreferredWidth());
  m_kInlieText->SetAlignment(width < m_kInlieTextRect->Size().x ? engine::Anchor::UpperRight
                                                                : engine::Anchor::UpperLeft);
  m_kContentBackground->SetOffsetMin({std::max(20.0f, _roomBesideBubble(width)), 15});
  _placeText();
}

void Describe(engine::Class<UI_Component_Chat_InlieTextBase>& type) {
  type.Base<UI_Component_ChatBase>()
      .Field<&Item::m_kInlieText>()
      .Field<&Item::m_kInlieTextRect>()
      .Field<&Item::m_kInlineManager>()
      .Field<&Item::m_kContentBackground>()
      .Field<&Item::m_kTranslateNode>()
      .Field<&Item::m_kTranslateIcon>()
      .Method<&Item::OnButtonTranslate>();
}
