#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/ClassFwd.h"
#include "engine/core/Singletons.h"

class NW_Task;
namespace Protocol {
struct ST_LeagueMessageEntry_PB;
struct ST_LeagueStatusEntry_PB;
struct ST_League_Help_Simple_PB;
}  // namespace Protocol

// Three lists of the alliance that are fetched only when a screen asks. Each answer replaces its list and
// marks a signal. An index outside a list gives none.
class LC_LeagueIndependDataManager {
 public:
  using Message = std::shared_ptr<Protocol::ST_LeagueMessageEntry_PB>;
  using Help = std::shared_ptr<Protocol::ST_League_Help_Simple_PB>;
  using State = std::shared_ptr<Protocol::ST_LeagueStatusEntry_PB>;
  using Bytes = std::optional<std::string>;  // of an entry, for scripts

  static LC_LeagueIndependDataManager* Instance() { return engine::PerGame<LC_LeagueIndependDataManager>(); }

  void Init() { *this = {}; }
  void UpdateLogic(double /*fCurrentTime*/) {}

  // ---- The message board of any alliance, the newest first

  void RequestLeagueMessage(uint64_t ulLeagueID) const;
  void ReceiveLeagueMessage(const NW_Task& task);
  int32_t LeagueMessageCount() const { return static_cast<int32_t>(m_kLeagueMessageList.size()); }
  void ClearLeagueMessage() { m_kLeagueMessageList.clear(); }
  Message GetLeagueMessagePB(int32_t iDataIndex) const;
  Bytes GetLeagueMessageBuffer(int32_t iDataIndex) const;
  // On this client only, until the next answer. A deleted one stays in the list, flagged.
  void AddLocalMessage(const std::string& kMsg);
  void DeleteLocalMessage(int32_t index);
  // Negative when the first is the newer one.
  static int32_t SortLeagueMessage(const Message& kA, const Message& kB);

  // ---- Members who ask for help

  void RequestLeagueHelp() const;
  void ReceiveLeagueHelp(const NW_Task& task);
  int32_t LeagueHelpCount() const { return static_cast<int32_t>(m_kLeagueHelpList.size()); }
  void ClearLeagueHelp() { m_kLeagueHelpList.clear(); }
  Help GetLeagueHelpPB(int32_t iDataIndex) const;
  Bytes GetLeagueHelpBuffer(int32_t iDataIndex) const;

  // ---- The log of what has happened in the alliance

  void RequestLeagueState() const;
  void ReceiveLeagueState(const NW_Task& task);
  int32_t LeagueStateCount() const { return static_cast<int32_t>(m_kLeagueStateList.size()); }
  void ClearLeagueState() { m_kLeagueStateList.clear(); }
  State GetLeagueStatePB(int32_t iDataIndex) const;
  Bytes GetLeagueStateBuffer(int32_t iDataIndex) const;

 private:
  friend void Describe(engine::Class<LC_LeagueIndependDataManager>& type);

  void _sortMessages();

  std::vector<Message> m_kLeagueMessageList;
  std::vector<Help> m_kLeagueHelpList;
  std::vector<State> m_kLeagueStateList;
};
