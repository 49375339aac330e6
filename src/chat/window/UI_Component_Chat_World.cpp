#include "chat/window/UI_Component_Chat_World.h"

#include <algorithm>

#include "chat/ChatWidgets.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/ui/events/TapMeaning.h"
#include "net/NW_Request.h"
#include "stores/social/AS_Chat.h"
#include "ui/core/UI_TipManager.h"
#include "ui/helpers/UI_Helper.h"

using chat_ui::SetSprite;
using enum Protocol::ChatContentType;

static constexpr const char* atlas = "UI3_2Atlas";

static std::string CountText(uint32_t count) {
  return count == 0 ? std::string() : std::to_string(count);
}

float UI_Component_Chat_World::pro_HeightDelta() const {
  return std::max(0.0f, m_kLayoutElement->PreferredHeight() - m_fDefaultBackgroundHeight);
}

uint32_t UI_Component_Chat_World::_latestPraiseCount() const {
  return LC_ChatController::Instance()->GetChatTitlePraiseCount(int32_t(m_eChatChannel),
                                                                int32_t(m_eSubChannel), m_ulTitleID);
}

void UI_Component_Chat_World::_refreshChatTitle() {
  const LC_ChatTitle& topic = *m_kChatTitle;
  for (engine::Image* image : {m_kBackground.Get(), m_kMask.Get()})
    SetSprite(image, atlas, m_bNeedReply ? "UI_chat_bg_world" : "UI_chat_bg_world_1");
  UI_Helper::SetActive(m_kReplayNodeLine, !m_bNeedReply);
  m_kPraiseValue->SetContent(CountText(std::max(_latestPraiseCount(), topic.m_uiPraiseCount)));
  m_kReplyCount->SetContent(CountText(topic.m_uiReplyCount));

  _showSender();
  m_kTranslateButton->SetEnabled(_isOthers());
  m_kTranslateNode->SetActive(_isOthers());
  m_kFollowButton->Owner()->SetActive(_isOthers());
  m_kPraiseButton->Owner()->SetActive(m_eChatChannel == Protocol::ChatChannelType::CT_WORLD);
  _refreshFollowIcon();
  SetSprite(m_kPraiseIcon, atlas,
            topic.m_uiPriaised != 0 ? "UI_chat_icon_Fabulous_2" : "UI_chat_icon_Fabulous");
  _showSendTime();
  _setContent(_isSystems() ? LC_ChatController::Instance()->ParseSystemMessage(topic.m_kChatContent)
                           : _wantedContent());
}

bool UI_Component_Chat_World::_isSystems() const {
  return m_kChatTitle->m_eChatContentType == CCT_SYSTEM;
}

void UI_Component_Chat_World::_refreshFollowIcon() {
  if (!_isOthers()) return;
  const bool isFollowed = Store<AS_Chat>()->IsFollowChatTitle(m_ulTitleID);
  SetSprite(m_kFollowIcon, atlas, isFollowed ? "UI_chat_icon_friends" : "UI_chat_icon_friends_2");
  engine::TapMeaning::Set(*m_kFollowButton->Owner(),
                          engine::Concat(isFollowed ? "leave " : "follow ", m_ulTitleID));
}

// By its id: topics come and go before it in the list. One that has left the list stays as it is.
void UI_Component_Chat_World::_rereadTopic() {
  if (Title topic = LC_ChatController::Instance()->FindChatTitle(m_eChatChannel, m_eSubChannel, m_ulTitleID))
    m_kChatTitle = std::move(topic);
}

void UI_Component_Chat_World::ReplaceChatTitleData() {
  if (m_ulTitleID == 0 || m_iDataIndex < 0) return;
  _rereadTopic();
  _refresh();
}

// ---------------------------------------------------------------- what changes

void UI_Component_Chat_World::_initSemaphore() {
  using enum LC_SemaphoreManager::SemaphoreTag;
  using chat_ui::Watch;
  if (m_kSignals) return;
  m_kSignals = Signals{Watch(ST_CHAT_CHANNEL_VERSION), Watch(ST_CHAT_CHANNEL_VERSION, 1),
                       Watch(ST_CHAT_CHANNEL_ENTRY), Watch(ST_CHAT_ASSETS)};
  Store<AS_Chat>()->AddNotify(engine::Bind<&UI_Component_Chat_World::_refreshFollowIcon>(this));
}

void UI_Component_Chat_World::_updateLogic() {
  UI_Component_Chat_InlieTextBase::_updateLogic();
  if (!m_kChatTitle) return;
  if (m_eSubChannel > Protocol::WorldChannelType::WCT_HOT && m_kSignals->m_kAssetSemaphore.Check(true)) {
    // None is known any more once the player has stopped following it.
    const uint32_t replies = Store<AS_Chat>()->GetLastReplayCount(m_eSubChannel, m_ulTitleID);
    if (replies != 0 && replies != m_kChatTitle->m_uiReplyCount) {
      m_kChatTitle->m_uiReplyCount = replies;
      _refreshChatTitle();
    }
  }
  if (m_kSignals->m_kVersionSemaphore.Check(true) && _latestPraiseCount() > m_kChatTitle->m_uiPraiseCount)
    m_kPraiseValue->SetContent(CountText(_latestPraiseCount()));
  if (m_kSignals->m_kAddPraiseSemaphore.Check(true) || m_kSignals->m_kChatReplySemaphore.Check(true)) {
    _rereadTopic();
    _refreshChatTitle();
  }
}

// ---------------------------------------------------------------- buttons

void UI_Component_Chat_World::_send(const char* kRequest, const engine::Component& kButton) const {
  NW_Request::SendFrom(kButton, kRequest,
                       {NW_Param::Int("channel", m_eChatChannel), NW_Param::ULong("titleid", m_ulTitleID)});
}

void UI_Component_Chat_World::OnButtonPraise() {
  constexpr int32_t textPraisedAlready = 11000414;
  if (int32_t(m_eChatChannel) < 1 || int32_t(m_eSubChannel) < 1 || m_ulTitleID == 0 || !m_kChatTitle) return;
  if (m_kChatTitle->m_uiPriaised != 0) return UI_TipManager::Instance()->RegisterTipTask(textPraisedAlready);
  _send("addpraise", *m_kPraiseButton);
}

void UI_Component_Chat_World::OnButtonFollow() {
  if (!m_kChatTitle || m_kChatTitle->m_eChatContentType == CCT_SYSTEM || !_isOthers()) return;
  _send(Store<AS_Chat>()->IsFollowChatTitle(m_ulTitleID) ? "removefollow" : "addfollow", *m_kFollowButton);
}

void Describe(engine::Class<UI_Component_Chat_World>& type) {
  using T = UI_Component_Chat_World;
  type.Base<UI_Component_Chat_InlieTextBase>()
      .Field<&T::m_kBackground>()
      .Field<&T::m_kReplayNodeLine>()
      .Field<&T::m_kPraiseButton>()
      .Field<&T::m_kPraiseIcon>()
      .Field<&T::m_kPraiseValue>()
      .Field<&T::m_kReplyCount>()
      .Field<&T::m_kFollowButton>()
      .Field<&T::m_kFollowIcon>()
      .Field<&T::m_kTranslateButton>()
      .Field<&T::m_fDefaultBackgroundHeight>()
      .Method<&T::OnButtonPraise>()
      .Method<&T::OnButtonFollow>();
}
