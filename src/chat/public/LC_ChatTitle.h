#pragma once

#include <cstdint>
#include <string>

#include "engine/core/ClassFwd.h"
#include "protocol/Chat.h"

// What a message and a reply have in common.
struct ChatRecord {
  bool pro_TranslateState() const { return m_bTranslateState; }  // its item shows the translation
  void Setpro_TranslateState(bool bShown) { m_bTranslateState = bShown; }

  uint64_t m_ulSenderID = 0;
  uint64_t m_ulSendTime = 0;   // server time, in seconds
  std::string m_kChatContent;  // see ChatMarkup.h
  std::string m_kPlayerName;
  std::string m_kNickName;  // no answer carries it
  std::string m_kHeadURL;
  std::string m_kLordIcon;  // a sprite's name
  uint32_t m_uiHeadBoxID = 0;
  std::string m_kLeagueName;
  int32_t m_KingWarTitle = 0;
  int32_t m_iChatChannel = -1;
  int32_t m_iSubChannel = -1;
  std::string m_kTranslateResult;
  bool m_bTranslateState = false;
};

// A topic of the world's board, a message of a stream, or the row that stands for a pause in a stream.
struct LC_ChatTitle : ChatRecord {
  void GetDataFromLogic(const Protocol::ST_Chat_Title_PB& kData);
  bool IsTimeLineGap() const { return m_eChatContentType == Protocol::ChatContentType::CCT_TIME_LINE_GAP; }

  uint64_t m_ulTitleID = 0;  // 0 for a pause
  uint32_t m_uiPraiseCount = 0;
  uint32_t m_uiReplyCount = 0;
  uint64_t m_ulSortValue = 0;
  uint32_t m_uiPriaised = 0;  // 1 once the player has praised it
  uint32_t m_uiSenderLanguageID = 0;
  Protocol::ChatContentType m_eChatContentType = Protocol::ChatContentType::CCT_BEGIN;
};
void Describe(engine::Class<LC_ChatTitle>& type);

// A reply to a topic.
struct LC_ChatReplay : ChatRecord {
  void GetDataFromLogic(const Protocol::ST_Chat_Entry_PB& kData);

  uint32_t m_uiEntryIndex = 0;  // within its topic
  uint64_t m_ulMainTitleID = 0;
  Protocol::ChatContentType m_eContentType = Protocol::ChatContentType::CCT_BEGIN;
};
