#pragma once

#include <memory>
#include <vector>

#include "engine/core/Singletons.h"

class NW_Task;
namespace Protocol {
struct ST_LeagueMessageEntry_PB;
struct ST_LeagueStatusEntry_PB;
struct ST_League_Help_Simple_PB;
}  // namespace Protocol

// Messages, requests for help and the status log of the alliance, as last told. Changes are marked.
class LC_LeagueIndependDataManager {
 public:
  static LC_LeagueIndependDataManager* Instance() { return engine::PerGame<LC_LeagueIndependDataManager>(); }

  void Init() { *this = {}; }
  void UpdateLogic(float /*fProcessTime*/) {}

  void ReceiveLeagueMessage(const NW_Task& task);
  void ReceiveLeagueHelp(const NW_Task& task);
  void ReceiveLeagueState(const NW_Task& task);

  std::vector<std::shared_ptr<Protocol::ST_LeagueMessageEntry_PB>> m_kMessageList;  // the newest first
  std::vector<std::shared_ptr<Protocol::ST_League_Help_Simple_PB>> m_kHelpList;
  std::vector<std::shared_ptr<Protocol::ST_LeagueStatusEntry_PB>> m_kStatusList;
};
