#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Callback.h"
#include "net/PendingRequest.h"

class NW_DataForm;
class NW_Task;
struct NW_Params;
namespace Protocol {
struct ST_PrivateChat_Content_PB;
struct ST_TranslateResult_PB;
}  // namespace Protocol

// The client of the chats between two players: the pages that the player has opened, and the translations of
// their messages and of mails to groups. The list of conversations is in AS_Chat.
class LC_SingleChatController {
 public:
  using Message = std::shared_ptr<Protocol::ST_PrivateChat_Content_PB>;
  using Messages = std::vector<Message>;

  // It is empty again once another player has signed in.
  static LC_SingleChatController* Instance();

  // Takes the size of a page from the tables.
  void Init();

  // ---- Requests, one at a time: while one is on its way, the others do nothing. An answer with messages
  // marks its change with the partner's id.
  bool IsWaiting() const { return bool(m_bWaitingChatData); }
  // The page that ends at that index: ST_PRIVATE_CHAT_RECORD_MESSAGE, at once if it is known.
  void RequireChatRecordData(uint64_t nTargetUid, uint32_t nStartIndex);
  // What the player hasn't seen yet: ST_PRIVATE_CHAT_NEW_MESSAGE.
  void RequireNewChatData(uint64_t nTargetUid);
  // Whether it was sent; an empty text and one that is too long give a tip. ST_PRIVATE_CHAT_NEW_MESSAGE.
  bool SendChatMessage(uint64_t nTargetUid, const std::string& strInput,
                       engine::Callback<bool(NW_Task*)> callback = {});
  // Gives those tips.
  static bool CheckInput(const std::string& strInput);

  // ---- What is known, newest first, as far as no index is missing
  Messages GetRecordChatData(uint64_t nUid, uint32_t nStartIndex) const;  // a page, from that index down
  Messages GetNewChatData(uint64_t nUid, uint32_t nStartIndex) const;     // all from that index up
  void DeleteChatData(const std::vector<uint64_t>& kUidList);

  // ---- Translations. The server knows a message or a mail by the low 32 bits of its id, and so do the marks
  // ST_PRIVATE_CHAT_TRANSLATE and ST_MULTI_MAIL_TRANSLATE, whose first id is the sender's.
  // When there is none yet it is asked for.
  bool GetTranslate(const std::string& strContent, uint64_t nSenderId, uint64_t nContentId,
                    std::string& strResult, bool bMail) const;
  void OnReceiveTranslateCallback(const Protocol::ST_TranslateResult_PB& kResult);
  void OnReceiveMultiMailTranslateCallback(const Protocol::ST_TranslateResult_PB& kResult);

  // By sender and message.
  using Translations = std::map<std::pair<uint64_t, uint32_t>, std::string>;
  Translations m_kTranslateDataMap;
  Translations m_kTranslateMultiMailMap;

 private:
  using Reader = Messages (*)(const NW_DataForm& answer);

  // Stores the messages that the reader finds in the answer, and marks the change.
  void _send(const char* name, uint64_t nTargetUid, NW_Params params, Reader read, int32_t iChange,
             engine::Callback<bool(NW_Task*)> callback = {});
  Message _find(uint64_t nUid, uint64_t nIndex) const;
  uint32_t _lowestOfPage(uint32_t nStartIndex) const;

  uint64_t m_nPlayerId = 0;  // whose chats these are
  PendingRequest m_bWaitingChatData;
  std::map<uint64_t, std::map<uint64_t, Message>> m_kChatDataMap;  // by partner and index
  uint32_t m_nDeletions = 0;  // an answer that was asked for before the last one may hold what is gone
  uint32_t m_nGetChatCountOnce = 10;
};
