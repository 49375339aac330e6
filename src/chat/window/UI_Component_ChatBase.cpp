#include "chat/window/UI_Component_ChatBase.h"

#include "chat/ChatWidgets.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/ui/events/TapMeaning.h"

using enum Protocol::ChatChannelType;
using enum Protocol::TranslateType;

void UI_Component_ChatBase::ReUse() {
  _highlight(false);
  m_kClickCallback = {};
  m_kLongPressCallback = {};
  m_eChatChannel = {};
  m_eSubChannel = {};
  m_bTranslateState = m_bNeedReply = false;
  m_kLinks = {};
  m_ulTitleID = 0;
  m_kChatTitle = nullptr;
  m_kChatReply = nullptr;
  m_iDataIndex = -1;
  m_kTimer.Init(LC_ChatController::REFRESH_CHAT_TIME_STEP);
}

void UI_Component_ChatBase::SetChatData(int32_t iDataIndex, Title kTitle, bool bNeedReply) {
  m_kChatTitle = std::move(kTitle);
  m_iDataIndex = iDataIndex;
  m_bNeedReply = bNeedReply;
  m_ulTitleID = m_kChatTitle->m_ulTitleID;
  m_eChatChannel = Protocol::ChatChannelType{m_kChatTitle->m_iChatChannel};
  if (m_eChatChannel == CT_WORLD) m_eSubChannel = Protocol::WorldChannelType{m_kChatTitle->m_iSubChannel};
  _refresh();
}

void UI_Component_ChatBase::SetChatData(int32_t iDataIndex, Reply kReply) {
  m_kChatReply = std::move(kReply);
  m_iDataIndex = iDataIndex;
  m_bNeedReply = false;
  m_ulTitleID = m_kChatReply->m_ulMainTitleID;
  m_eChatChannel = Protocol::ChatChannelType{m_kChatReply->m_iChatChannel};
  _refresh();
}

void UI_Component_ChatBase::_refresh() {
  engine::TapMeaning::Set(*Owner(), engine::Concat("message ", m_ulTitleID, " ",
                                                   m_kChatReply ? m_kChatReply->m_uiEntryIndex : 0));
  const LC_ChatController& chat = *LC_ChatController::Instance();
  Setpro_Translate(chat.pro_AutoTranslate() || _record()->pro_TranslateState());
  _watchTranslation();
  _initSemaphore();
  if (m_kChatTitle) {
    _parseChatHref(chat.ParseChatContent(m_kChatTitle->m_kChatContent, 0));
    _refreshChatTitle();
  } else {
    _refreshChatReply();
  }
  if (m_bTranslateState)
    _requestTranslate();
  else
    _setTranslateText();
}

ChatRecord* UI_Component_ChatBase::_record() const {
  if (m_kChatTitle) return m_kChatTitle.get();
  return m_kChatReply.get();
}

uint64_t UI_Component_ChatBase::GetSenderUID() const {
  return _record() ? _record()->m_ulSenderID : 0;
}

bool UI_Component_ChatBase::_isOthers() const {
  return GetSenderUID() != 0 && !chat_ui::IsPlayer(GetSenderUID());
}

int32_t UI_Component_ChatBase::MovedBy(const engine::RowList& kList) {
  const auto& rows = kList.Rows();
  for (size_t i = rows.size(); i-- > 0;) {
    const auto item = rows[i] ? rows[i]->Get<UI_Component_ChatBase>() : nullptr;
    const int32_t index = item ? LC_ChatController::Instance()->FindChatTitleIndex(
                                     item->m_eChatChannel, item->m_eSubChannel, item->m_ulTitleID)
                               : -1;
    if (index >= 0) return index - item->m_iDataIndex;
  }
  return 0;
}

// ---------------------------------------------------------------- translation

void UI_Component_ChatBase::Setpro_Translate(bool bShown) {
  m_bTranslateState = bShown;
  if (_record()) _record()->Setpro_TranslateState(bShown);
}

void UI_Component_ChatBase::_watchTranslation() {
  m_kTranslateSemaphore = chat_ui::Watch(LC_SemaphoreManager::ST_ASSET_CHAT_TRANSLATE, m_ulTitleID,
                                         m_kChatTitle ? 0 : m_kChatReply->m_uiEntryIndex);
}

void UI_Component_ChatBase::_requestTranslate() {
  if (GetSenderUID() == 0) return;
  if (!_record()->m_kTranslateResult.empty()) return _translateCallBack();
  // The list may have changed since the row was bound, and its index be that of another record.
  LC_ChatController& chat = *LC_ChatController::Instance();
  const bool isInPlace = m_kChatTitle
                             ? chat.GetChatTitle(m_eChatChannel, m_eSubChannel, m_iDataIndex) == m_kChatTitle
                             : chat.GetChatReplay(m_ulTitleID, m_iDataIndex) == m_kChatReply;
  chat.RequestTranslate(int32_t(m_eChatChannel), int32_t(m_eSubChannel), m_ulTitleID,
                        isInPlace ? m_iDataIndex : -1, _record()->m_kChatContent,
                        m_kChatTitle ? TT_CHAT_TITLE : TT_CHAT_ENTRY,
                        m_kChatTitle ? 0 : m_kChatReply->m_uiEntryIndex);
}

void UI_Component_ChatBase::_translateCallBack() {
  if (!m_bPageOpen) return;
  const std::string& translation = _record()->m_kTranslateResult;
  if (translation.empty())
    return engine::Log::Warning("Error!!!Chat content translate error,translate result is null or empty.");
  _setContent(LC_ChatController::Instance()->ParseChatContent(translation, 0));
  _setTranslateText();
}

void UI_Component_ChatBase::OnStep() {
  if (m_kTimer.IsExpire()) _updateLogic();
}

void UI_Component_ChatBase::_updateLogic() {
  // A topic and its first reply share a signal, and the player may have switched back meanwhile.
  if (m_kTranslateSemaphore && m_kTranslateSemaphore->Check(true) && m_bTranslateState && _record())
    _translateCallBack();
}

// ---------------------------------------------------------------- presses

void UI_Component_ChatBase::_highlight(bool bPressed) {
  if (m_kMask) m_kMask->Owner()->SetActive(bPressed);
}

void UI_Component_ChatBase::_longPress() {
  if (m_kLongPressCallback) m_kLongPressCallback(this, m_kChatTitle, m_kChatReply, m_kToolsNode->Position());
}

void UI_Component_ChatBase::_longPressUnlessSystem() {
  if (!m_kChatTitle || m_kChatTitle->m_ulSenderID != 0) _longPress();
}

void UI_Component_ChatBase::OnButtonPlayerInfo() {
  if (GetSenderUID() != 0) chat_ui::OpenPlayerInfo(GetSenderUID());
}

void Describe(engine::Class<UI_Component_ChatBase>& type) {
  using T = UI_Component_ChatBase;
  type.Base<UI_Base>()
      .Field<&T::m_kMainNodeRectTransform>()
      .Field<&T::m_kLayoutElement>()
      .Field<&T::m_kToolsNode>()
      .Field<&T::m_kMask>()
      .Field<&T::m_kHeadTexture>()
      .Field<&T::m_kHeadBoxTexture>()
      .Field<&T::m_kSenderName>()
      .Field<&T::m_kSenderTime>()
      .Field<&T::m_kKingWarTitle>()
      .Method<&T::OnButtonPlayerInfo>()
      .Method<&T::OnTextHrefHandler>()
      .Method<&T::OnShortProcessHandler>()
      .Method<&T::OnLongPressHandler>()
      .Method<&T::OnPointerDownHandler>()
      .Method<&T::OnPointerUphandler>();
}
