#include "chat/private/UI_Component_SingleChat_Content.h"

#include <algorithm>

#include "app/time/UT_TimeManager.h"
#include "chat/ChatWidgets.h"
#include "chat/private/LC_SingleChatController.h"
#include "chat/public/ChatMarkup.h"
#include "chat/public/LC_ChatController.h"
#include "chat/window/UI_Component_ChatBase.h"
#include "config/LC_DBHelper.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "stores/LC_UserInfoManager.h"
#include "stores/player/AS_UserInfo.h"
#include "stores/social/AS_Chat.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/lua/ScreenScript.h"
#include "util/UT_ClipboardTools.h"
#include "util/UT_Helper.h"
#include "util/UT_Math.h"

using chat_ui::Names;
using Chat = LC_ChatController;
using Item = UI_Component_SingleChat_Content;

void Item::SetChatData(const std::string& strContent, uint64_t senderUid, uint64_t time, uint64_t contentId,
                       bool autoTranslate) {
  m_nSenderID = senderUid;
  m_nSendTime = time;
  m_nContentId = contentId;
  m_bTranslateState = autoTranslate && !chat_ui::IsPlayer(senderUid);
  m_sOriginalContent = strContent;
  const std::string shown = Chat::Instance()->ParseChatContent(strContent, 0);
  _parseHref(shown);
  _setContent(shown);
  RefreshChatEntry();
  if (m_bTranslateState)
    RequestTranslate();
  else
    SetTranslateText();
}

void Item::ReUse() {
  _setContent({});
  m_kTimer.Init(0.5f);
  m_bMultiMail = false;
  m_kTranslateSemaphore.reset();
  m_kLongPressCallBack = {};
  _parseHref({});
}

void Item::RefreshChatEntry() {
  _showSender();
  m_kSendDate->SetContent(UT_TimeManager::ParseTimeToString(m_nSendTime, "MM-dd HH:mm"));
}

// The stores know the player himself, and his partners.
void Item::_showSender() {
  if (!m_bPageOpen || !m_kSenderInfo || !m_kActorHead || !m_kActorBox) return;
  const auto show = [&](const std::string& name, const std::string& avatar, int32_t head, uint32_t frame) {
    m_kSenderInfo->SetContent(engine::Concat("<color=#8192a5>", markup::Plain(name), "</color>"));
    chat_ui::ShowPartner(m_kActorHead, m_kActorBox, avatar, head, frame);
  };
  const auto* partner = Store<AS_Chat>()->GetMyPrivateChatMap().Find(m_nSenderID);
  if (const auto info = LC_UserInfoManager::Instance()->Find(m_nSenderID))
    show(info->charName, info->avatar, static_cast<int32_t>(info->commanderID), info->avatarBoxID);
  else if (const AS_UserInfo& own = *Store<AS_UserInfo>(); own.UserID() == m_nSenderID)
    show(own.UserName(), own.GetAvatarUrl(), UT_Math::ParseInt(own.GetLordIcon()), own.GetAvatarBoxID());
  else if (partner)
    show((*partner)->Name, (*partner)->avatar, UT_Math::ParseInt((*partner)->avatarID),
         (*partner)->avatarBoxID);
  else
    show({}, {}, 0, 0);
}

void Item::_onUserInfo(const LC_UserInfoManager::Info& kInfo) {
  if (kInfo->userId == m_nSenderID) _showSender();
}

void Item::ActorHeadClickHandler() {
  chat_ui::OpenPlayerInfo(m_nSenderID);
}

// ---------------------------------------------------------------- the text

void Item::_setContent(const std::string& kContent) {
  m_sStrContent = kContent;
  m_kInlieText->SetHrefColor(m_ulBattleReportMailID != 0, m_iTileID > 0);
  m_kInlieText->ActiveText();
  m_kInlieText->SetContent(markup::WithoutSizeTags(kContent));
}

void Item::CopyHandler() const {
  // With its faces and links as they are typed, so that they can be sent on.
  std::string translation;
  const bool isTranslated =
      m_bTranslateState && LC_SingleChatController::Instance()->GetTranslate(
                               m_sOriginalContent, m_nSenderID, m_nContentId, translation, m_bMultiMail);
  UT_ClipboardTools::Copy(isTranslated ? translation : m_sOriginalContent);
}

void Item::OnEnabled() {
  m_kInlieText->VerticesChanged.Add(engine::Bind<&Item::_fit>(this));
  LC_UserInfoManager::Instance()->Changed.Add(engine::Bind<&Item::_onUserInfo>(this));
}

void Item::OnDisabled() {
  if (m_kInlieText) m_kInlieText->VerticesChanged.Remove(engine::Bind<&Item::_fit>(this));
  LC_UserInfoManager::Instance()->Changed.Remove(engine::Bind<&Item::_onUserInfo>(this));
}

void Item::_fit() {
  if (m_kFitter) m_kFitter->Fitter();
  m_kMainNode->SetAnchoredPosition(
      {0, std::max(0.0f, m_kBackgroundRectTrans->Size().y - m_fOneLineHeight) / 2});
  m_kLayoutElement->SetPreferredHeight(pro_PreferredHeight());
}

// ---------------------------------------------------------------- translation

void Item::TranslateHandler(bool bTranslate, bool fromParent) {
  if (chat_ui::IsPlayer(m_nSenderID) || m_sStrContent.empty()) return;
  m_bTranslateState = fromParent ? bTranslate : !m_bTranslateState;
  if (m_bTranslateState) return RequestTranslate();
  m_kTranslateSemaphore.reset();
  SetTranslateText();
  _setContent(
      Chat::Instance()->ParseSystemMessage(Chat::Instance()->ParseChatContent(m_sOriginalContent, 0)));
}

void Item::RequestTranslate() {
  using enum LC_SemaphoreManager::SemaphoreTag;
  std::string translation;
  if (LC_SingleChatController::Instance()->GetTranslate(m_sOriginalContent, m_nSenderID, m_nContentId,
                                                        translation, m_bMultiMail)) {
    _setContent(Chat::Instance()->ParseChatContent(translation, 0));
    return SetTranslateText();
  }
  m_kTranslateSemaphore = chat_ui::Watch(m_bMultiMail ? ST_MULTI_MAIL_TRANSLATE : ST_PRIVATE_CHAT_TRANSLATE,
                                         m_nSenderID, static_cast<uint32_t>(m_nContentId));
}

void Item::OnStep() {
  if (!m_kTimer.IsExpire()) return;
  if (m_nSenderID != 0) LC_UserInfoManager::Instance()->KeepFresh(m_nSenderID);
  if (m_kTranslateSemaphore && m_kTranslateSemaphore->Check(true)) RequestTranslate();
}

void Item::SetTranslateText() {
  constexpr int32_t textOriginal = 20000710, textTranslated = 20000711;
  if (m_kTranslateText)
    m_kTranslateText->SetContent(
        "(" + LC_DBHelper::GetString(m_bTranslateState ? textTranslated : textOriginal) + ")");
  chat_ui::SetSprite(m_kTranslateIcon, UI_SpriteManager::Instance()->m_sUI3AtlasPath(),
                     m_bTranslateState ? "translate_button_2" : "originaltext");
}

// ---------------------------------------------------------------- links

void Item::_parseHref(std::string_view kShown) {
  m_iTileID = 0;
  m_ulBattleReportMailID = m_ulGActionID = 0;
  for (const std::string& parameters : markup::LinkParameters(kShown))
    for (const auto& [key, value] : UT_Helper::ParseParameterDic(parameters)) {
      if (key == Chat::TILE_ID) m_iTileID = UT_Math::ParseInt(value);
      if (key == Chat::MAIL_ID) m_ulBattleReportMailID = UT_Math::ParseULong(value);
      if (key == Chat::MARCH_ID) m_ulGActionID = UT_Math::ParseULong(value);
    }
}

void Item::OnTextHrefClickHandler(const std::shared_ptr<InlineText::HrefInfo>& kHrefData) {
  for (const std::string& parameter : kHrefData->hreParams) {
    if (Names(parameter, Chat::TILE_ID) && m_iTileID != 0)
      return UI_Component_ChatBase::_transferTilePosition(m_iTileID);
    if (Names(parameter, Chat::MAIL_ID) && m_ulBattleReportMailID != 0) {
      if (ScreenScript::Open("UI_SYSTEM_MAIL_BATTLE_REPORT", "lua_UT_Helper.CreateBattleReportTable",
                             m_ulBattleReportMailID))
        UI_Manager::Instance()->UnLoadUISystem("UI_SYSTEM_CHAT");
      return;
    }
    if (Names(parameter, Chat::MARCH_ID) && m_ulGActionID != 0)
      return chat_ui::ShowMarch(
          {this, [this] { return m_bPageOpen ? std::optional(m_ulGActionID) : std::nullopt; }});
  }
}

void Describe(engine::Class<UI_Component_SingleChat_Content>& type) {
  type.Base<UI_Base>()
      .Field<&Item::m_kMainNode>()
      .Field<&Item::m_kLayoutElement>()
      .Field<&Item::m_kActorHead>()
      .Field<&Item::m_kActorBox>()
      .Field<&Item::m_kSenderInfo>()
      .Field<&Item::m_kSendDate>()
      .Field<&Item::m_kInlieText>()
      .Field<&Item::m_kBackgroundRectTrans>()
      .Field<&Item::m_kFitter>()
      .Field<&Item::m_kTranslateIcon>()
      .Field<&Item::m_kTranslateText>()
      .Method<&Item::ActorHeadClickHandler>()
      .Method<&Item::OnLongPressHandler>()
      .Method<&Item::OnTranslateBtn>()
      .Method<&Item::OnTextHrefClickHandler>();
}
