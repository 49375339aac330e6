#include "world/alliance/LC_LeagueIndependDataManager.h"

#include <algorithm>
#include <functional>

#include "net/NW_Task.h"
#include "protocol/Alliance.h"
#include "stores/LC_SemaphoreManager.h"
#include "util/LC_Helper.h"

// Without a message what is held stays.
template <class Message, class List>
static void Take(const NW_Task& task, const char* key, List Message::*part, List& held, int32_t change) {
  const NW_DataForm& answer = *task.m_kResponseData;
  const auto message = answer.HaveKey(key) ? answer.GetProtocolBuff<Message>(key) : nullptr;
  if (!message) return;
  held = (*message).*part;
  LC_Helper::MarkSemaphore(change);
}

void LC_LeagueIndependDataManager::ReceiveLeagueMessage(const NW_Task& task) {
  Take(task, "leaguemessage", &Protocol::ST_League_Message_List_PB::messageList, m_kMessageList,
       LC_SemaphoreManager::ST_LEAGUE_MESSAGE);
  std::ranges::stable_sort(m_kMessageList, std::greater(), [](const auto& entry) { return entry->sendTime; });
}
void LC_LeagueIndependDataManager::ReceiveLeagueHelp(const NW_Task& task) {
  Take(task, "leaguehelp", &Protocol::ST_LeagueHelpDetail_PB::helpList, m_kHelpList,
       LC_SemaphoreManager::ST_LEAGUE_HELP);
}
void LC_LeagueIndependDataManager::ReceiveLeagueState(const NW_Task& task) {
  Take(task, "leaguestatus", &Protocol::ST_LeagueStatus_PB::statusList, m_kStatusList,
       LC_SemaphoreManager::ST_LEAGUE_STATE);
}
