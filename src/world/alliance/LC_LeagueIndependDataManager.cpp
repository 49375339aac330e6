#include "world/alliance/LC_LeagueIndependDataManager.h"

#include <algorithm>

#include "app/GameMain.h"
#include "app/time/UT_TimeManager.h"
#include "engine/core/Class.h"
#include "net/NW_Request.h"
#include "protocol/Alliance.h"
#include "stores/LC_SemaphoreManager.h"
#include "util/LC_Helper.h"

using Manager = LC_LeagueIndependDataManager;

// Without a message what is held stays.
template <class Message, class List>
static void Take(const NW_Task& task, const char* key, List Message::* part, List& held, int32_t change) {
  const NW_DataForm& answer = *task.m_kResponseData;
  const auto message = answer.HaveKey(key) ? answer.GetProtocolBuff<Message>(key) : nullptr;
  if (!message) return;
  held = (*message).*part;
  LC_Helper::MarkSemaphore(change);
}

template <class Entry>
static Entry At(const std::vector<Entry>& list, int32_t index) {
  return index >= 0 && index < std::ssize(list) ? list[index] : nullptr;
}

template <class Entry>
static Manager::Bytes BytesOf(const Entry& entry) {
  return entry ? NW_Helper::SerializeProtocol(*entry) : std::nullopt;
}

// ---------------------------------------------------------------- the message board

void LC_LeagueIndependDataManager::RequestLeagueMessage(uint64_t ulLeagueID) const {
  NW_Request::SendIdLast("getleaguemessage", {NW_Param::ULong("leagueid", ulLeagueID)});
}

void LC_LeagueIndependDataManager::ReceiveLeagueMessage(const NW_Task& task) {
  Take(task, "leaguemessage", &Protocol::ST_League_Message_List_PB::messageList, m_kLeagueMessageList,
       LC_SemaphoreManager::ST_LEAGUE_MESSAGE);
  _sortMessages();
}

Manager::Message LC_LeagueIndependDataManager::GetLeagueMessagePB(int32_t iDataIndex) const {
  return At(m_kLeagueMessageList, iDataIndex);
}

Manager::Bytes LC_LeagueIndependDataManager::GetLeagueMessageBuffer(int32_t iDataIndex) const {
  return BytesOf(GetLeagueMessagePB(iDataIndex));
}

void LC_LeagueIndependDataManager::AddLocalMessage(const std::string& kMsg) {
  const auto message = std::make_shared<Protocol::ST_LeagueMessageEntry_PB>();
  message->senderUID = GameMain::Instance()->GetPlayerId();
  message->sendTime = UT_TimeManager::Instance()->GetServerTime();
  message->message = kMsg;
  m_kLeagueMessageList.push_back(message);
  _sortMessages();
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_LEAGUE_MESSAGE);
}

void LC_LeagueIndependDataManager::DeleteLocalMessage(int32_t index) {
  if (const Message message = GetLeagueMessagePB(index)) message->deleted = 1;
}

int32_t LC_LeagueIndependDataManager::SortLeagueMessage(const Message& kA, const Message& kB) {
  return (kB->sendTime > kA->sendTime) - (kB->sendTime < kA->sendTime);
}

void LC_LeagueIndependDataManager::_sortMessages() {
  std::ranges::stable_sort(m_kLeagueMessageList,
                           [](const Message& a, const Message& b) { return SortLeagueMessage(a, b) < 0; });
}

// ---------------------------------------------------------------- requests for help

void LC_LeagueIndependDataManager::RequestLeagueHelp() const {
  NW_Request::Send("leaguehelpdetail", {});
}

void LC_LeagueIndependDataManager::ReceiveLeagueHelp(const NW_Task& task) {
  Take(task, "leaguehelp", &Protocol::ST_LeagueHelpDetail_PB::helpList, m_kLeagueHelpList,
       LC_SemaphoreManager::ST_LEAGUE_HELP);
}

Manager::Help LC_LeagueIndependDataManager::GetLeagueHelpPB(int32_t iDataIndex) const {
  return At(m_kLeagueHelpList, iDataIndex);
}

Manager::Bytes LC_LeagueIndependDataManager::GetLeagueHelpBuffer(int32_t iDataIndex) const {
  return BytesOf(GetLeagueHelpPB(iDataIndex));
}

// ---------------------------------------------------------------- the log

void LC_LeagueIndependDataManager::RequestLeagueState() const {
  NW_Request::Send("getleaguestatus", {});
}

void LC_LeagueIndependDataManager::ReceiveLeagueState(const NW_Task& task) {
  Take(task, "leaguestatus", &Protocol::ST_LeagueStatus_PB::statusList, m_kLeagueStateList,
       LC_SemaphoreManager::ST_LEAGUE_STATE);
}

Manager::State LC_LeagueIndependDataManager::GetLeagueStatePB(int32_t iDataIndex) const {
  return At(m_kLeagueStateList, iDataIndex);
}

Manager::Bytes LC_LeagueIndependDataManager::GetLeagueStateBuffer(int32_t iDataIndex) const {
  return BytesOf(GetLeagueStatePB(iDataIndex));
}

void Describe(engine::Class<LC_LeagueIndependDataManager>& type) {
  using T = LC_LeagueIndependDataManager;
  type.Scriptable()
      .StaticProperty<&T::Instance>()
      .Method<&T::Init>()
      .Method<&T::UpdateLogic>()
      .Method<&T::RequestLeagueMessage>()
      .Method<&T::ReceiveLeagueMessage>()
      .Property<&T::LeagueMessageCount>()
      .Method<&T::ClearLeagueMessage>()
      .Method<&T::GetLeagueMessagePB>()
      .Method<&T::GetLeagueMessageBuffer>()
      .Method<&T::AddLocalMessage>()
      .Method<&T::DeleteLocalMessage>()
      .Method<[](T&, const T::Message& kA, const T::Message& kB) { return T::SortLeagueMessage(kA, kB); }>(
          "SortLeagueMessage")
      .Method<&T::RequestLeagueHelp>()
      .Method<&T::ReceiveLeagueHelp>()
      .Property<&T::LeagueHelpCount>()
      .Method<&T::ClearLeagueHelp>()
      .Method<&T::GetLeagueHelpPB>()
      .Method<&T::GetLeagueHelpBuffer>()
      .Method<&T::RequestLeagueState>()
      .Method<&T::ReceiveLeagueState>()
      .Property<&T::LeagueStateCount>()
      .Method<&T::ClearLeagueState>()
      .Method<&T::GetLeagueStatePB>()
      .Method<&T::GetLeagueStateBuffer>();
}
