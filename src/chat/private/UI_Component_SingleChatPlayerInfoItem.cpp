#include "chat/private/UI_Component_SingleChatPlayerInfoItem.h"

#include "app/time/UT_TimeManager.h"
#include "chat/ChatWidgets.h"
#include "chat/public/ChatMarkup.h"
#include "chat/public/LC_ChatController.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/ui/events/TapMeaning.h"
#include "stores/LC_UserInfoManager.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/widgets/UI_PointerEventListener.h"
#include "util/UT_Math.h"

using Item = UI_Component_SingleChatPlayerInfoItem;

void Item::OnCreated() {
  if (!Get<UI_PointerEventListener>()) Owner()->Add<UI_PointerEventListener>();  // it shows presses
  m_kToggleSelect->Changed.Add({this, [this](bool isOn) { m_kToggleCallback(this, isOn); }});
}

void Item::SetData(const Protocol::ST_PrivateChat_PB& pb, OnToggleValueChangeCallBack callback,
                   bool bInEditMode, bool selected, bool locked) {
  m_nUid = pb.Uid;
  engine::TapMeaning::Set(*Owner(), engine::Concat("partner ", m_nUid));
  const auto info = LC_UserInfoManager::Instance()->Find(pb.Uid);  // newer than the last message
  m_sStrPlayerName = info ? info->charName : pb.Name;
  m_sStrLeaagueName = info ? info->leagueName : pb.LeagueName;
  m_kToggleCallback = std::move(callback);
  _setLockState(locked);
  chat_ui::ShowPartner(m_kHeadIcon, m_kHeadBox, info ? info->avatar : pb.avatar,
                       info ? static_cast<int32_t>(info->commanderID) : UT_Math::ParseInt(pb.avatarID),
                       info ? info->avatarBoxID : pb.avatarBoxID);
  m_kName->SetContent(markup::Plain(chat_ui::NameWithLeague(m_sStrPlayerName, m_sStrLeaagueName)));
  const std::string last = pb.ChatList.empty() ? std::string() : pb.ChatList.back()->Content;
  m_kLastMessage->SetContent(
      markup::WithoutSizeTags(LC_ChatController::Instance()->ParseChatContent(last, 0)));
  m_kTime->SetContent(UT_TimeManager::ParseTimeToString(pb.FTime, "MM/dd/yy HH:mm:ss"));
  m_kNewMessageCount->SetContent(std::to_string(pb.NewCount));
  m_kNewFlag->SetActive(pb.NewCount != 0);
  SetEditMode(bInEditMode);
  SetSelected(selected);
}

void Item::SetEditMode(bool bEdit) {
  m_bInEditMode = bEdit;
  m_kToggleSelect->Owner()->SetActive(bEdit);
}

void Item::HideNewCountFlag() {
  m_kNewMessageCount->SetContent({});
  m_kNewFlag->SetActive(false);
}

void Item::_setLockState(bool bLock) {
  m_bLocked = bLock;
  chat_ui::SetSprite(m_kIconLockState, UI_SpriteManager::Instance()->m_sUI3AtlasPath(),
                     bLock ? "UI_mail_lock_in" : "UI_mail_lock_open");
}

void Item::OnPointerClick(engine::PointerEvent&) {
  if (m_bInEditMode) return SetSelected(!m_kToggleSelect->IsOn());
  UI_Manager::Instance()->LoadUISystem("UI_SYSTEM_SINGLE_CHAT", UI_Manager::LoadCallback(),
                                       engine::Rest{m_nUid, m_sStrPlayerName, m_sStrLeaagueName});
}

void Describe(engine::Class<UI_Component_SingleChatPlayerInfoItem>& type) {
  type.Base<UI_Base>()
      .Field<&Item::m_kToggleSelect>()
      .Field<&Item::m_kIconLockState>()
      .Field<&Item::m_kHeadIcon>()
      .Field<&Item::m_kHeadBox>()
      .Field<&Item::m_kNewFlag>()
      .Field<&Item::m_kName>()
      .Field<&Item::m_kLastMessage>()
      .Field<&Item::m_kTime>()
      .Field<&Item::m_kNewMessageCount>()
      .Method<&Item::OnBtnLock>();
}
