#include "chat/public/LC_ChatTitle.h"

#include "chat/public/LC_ChatController.h"
#include "config/LC_DBManager.h"
#include "engine/core/Class.h"
#include "util/UT_Math.h"

namespace {

std::string LordIcon(const std::string& head) {
  const int32_t id = UT_Math::ParseInt(head);
  const auto* row = LC_DBManager::Instance()->m_kCSVCommanderHead->GetEntryPtr(id == 0 ? 1 : id);
  return row ? std::string(row->ResourceName) : LC_ChatController::SYSTEM_HEAD_ICON();
}

template <class Message>
void Fill(ChatRecord& record, const Message& data) {
  record.m_ulSenderID = data.senderID;
  record.m_ulSendTime = data.sendTime;
  record.m_kChatContent = data.chatContent;
  record.m_kPlayerName = data.Name;
  record.m_kHeadURL = data.avatar;
  record.m_kLordIcon = LordIcon(data.loardIcon);
  record.m_uiHeadBoxID = data.avatarBoxID;
  record.m_kLeagueName = data.LeagueName;
  record.m_KingWarTitle = data.kingWarTitle;
}

}  // namespace

void LC_ChatTitle::GetDataFromLogic(const Protocol::ST_Chat_Title_PB& kData) {
  Fill(*this, kData);
  m_ulTitleID = kData.titleID;
  m_uiPraiseCount = kData.praiseCount;
  m_uiReplyCount = kData.replyCount;
  m_ulSortValue = kData.sortValue;
  m_uiPriaised = kData.praised;
  m_uiSenderLanguageID = kData.senderLanguageID;
  m_eChatContentType = static_cast<Protocol::ChatContentType>(kData.chatType);
}

void LC_ChatReplay::GetDataFromLogic(const Protocol::ST_Chat_Entry_PB& kData) {
  Fill(*this, kData);
  m_uiEntryIndex = kData.entryIndex;
  m_eContentType = static_cast<Protocol::ChatContentType>(kData.chatType);
}

void Describe(engine::Class<LC_ChatTitle>& type) {
  using T = LC_ChatTitle;
  type.Scriptable()
      .New<>()
      .Field<&T::m_ulTitleID>()
      .Field<&T::m_ulSenderID>()
      .Field<&T::m_ulSendTime>()
      .Field<&T::m_kChatContent>()
      .Field<&T::m_kPlayerName>()
      .Field<&T::m_eChatContentType>()
      .Field<&T::m_kLeagueName>()
      .Field<&T::m_iChatChannel>();
}
