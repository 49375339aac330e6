#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Singletons.h"

class NW_Task;
namespace Protocol {
struct ST_League_Simple_Info;
}

// The public records of alliances, each kept for five minutes. Questions about the same alliance share one
// request.
class LC_LeagueInfoManager : public engine::Object {
 public:
  // Never changed once it was handed out: a later answer makes a new one.
  struct DataEntry {
    void ReUse() { *this = {}; }
    std::optional<std::string> GetLeagueSimpleInfoPBBuffer() const;

    std::shared_ptr<Protocol::ST_League_Simple_Info> PB;
    double m_fLastSyncTime = -1;  // a process time
  };
  using Entry = std::shared_ptr<DataEntry>;
  using Listener = engine::Callback<void(Entry)>;

  static LC_LeagueInfoManager* Instance() { return engine::PerGame<LC_LeagueInfoManager>(); }

  // Forgets the records, the requests and who waits for them.
  void Init();

  // Calls at once when the record is fresh, otherwise when it comes. Both listeners may be none.
  void GetLeagueSimpleInfoDataEntry(uint64_t leagueID, bool forceRefresh, Listener callback,
                                    Listener luaCallback = {});
  // One request for all that are neither fresh nor asked for.
  void PreloadBulkLeagueSimpleInfoDataEntry(const std::vector<uint64_t>& leagueIDList, bool forceRefresh);

 private:
  friend void Describe(engine::Class<LC_LeagueInfoManager>& type);

  using Waiting = std::unordered_map<uint64_t, engine::Event<Entry>>;

  Entry _findFresh(uint64_t leagueID) const;
  void _askAgain(std::vector<uint64_t> asked, double time);
  void _onSimpleInfoGet(const NW_Task& task, const std::vector<uint64_t>& asked);

  std::unordered_map<uint64_t, double> isGettingLeagueInfoSet;  // with the time of the request; -1: answered
  std::unordered_map<uint64_t, Entry> leagueSimpleInfoDataEntryCacheDic;
  Waiting getLeagueSimpleInfoDataEntryCallbackDic, getLeagueSimpleInfoDataEntryLuaCallbackDic;
};
void Describe(engine::Class<LC_LeagueInfoManager::DataEntry>& type);
