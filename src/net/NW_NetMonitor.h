#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/core/Singletons.h"

namespace engine {
class HttpRequest;
}

// Counts for developers what goes to the servers and what comes from them. Nothing is counted before
// StartMonitor; the console's command "net" starts it and shows what it has counted.
class NW_NetMonitor {
 public:
  enum SortType { ST_COUNT = 0, ST_SIZE = 1 };

  // All that went to one address, or came from it. Times are in milliseconds, of answers only.
  struct MsgRecord {
    std::string m_url;
    int32_t m_iMsgCount = 0;
    int32_t m_iMsgTotalSize = 0;
    float m_fLastDelay = 0;
    float m_fTotalDelay = 0;
    float m_fAvgDelay = 0;
  };

  static NW_NetMonitor* Instance() { return engine::PerGame<NW_NetMonitor>(); }

  // To be called before StartMonitor.
  void Init();
  void StartMonitor();
  void StopMonitor() { m_bActive = false; }  // what was counted stays
  void ReUse();
  void Update(double fCurrentTime);

  void RecordMsg_Download(const std::string& kUrl, int32_t iSize, float fDelay);
  void RecordMsg_UpLoad(const std::string& kUrl, int32_t iSize);
  // The answer that has just come to a request that was sent at this time.
  void RecordAnswer(const std::string& kUrl, const engine::HttpRequest& request, double fStartTime);

  SortType GetSortType() const { return m_eSortType; }
  void SetSortType(SortType eType) { m_eSortType = eType; }  // counts with the next message
  void LogToConsole() {}

  // One direction.
  struct Traffic {
    engine::OrderedMap<std::string, MsgRecord> m_kMsgRecordMap;
    std::vector<const MsgRecord*> m_kMsgRecordSortList;  // the largest first
    int32_t m_iTotalMsgSize = 0;
    int32_t m_iTotalMsgCount = 0;
    int32_t m_iMsgSizeInPerSec = 0;  // in the present second
    int32_t m_iMsgCountInPerSec = 0;
    int32_t m_iMaxMsgSizeInPerSec = 0;  // in any second before
    int32_t m_iMaxMsgCountInPerSec = 0;
  };
  const Traffic& DownLoad() const { return m_kDownLoad; }
  const Traffic& UpLoad() const { return m_kUpLoad; }
  bool IsActive() const { return m_bActive; }
  double BeginMonitorTime() const { return m_fBeginMonitorTime; }
  double EndMonitorTime() const { return m_fEndMonitorTime; }

 private:
  MsgRecord& _record(Traffic& traffic, const std::string& kUrl, int32_t iSize);
  void _sort(Traffic& traffic) const;

  bool m_bActive = false;
  double m_fBeginMonitorTime = 0;
  double m_fEndMonitorTime = 0;
  double m_fLastUpdatePerSecTime = 0;
  SortType m_eSortType = ST_COUNT;
  Traffic m_kDownLoad, m_kUpLoad;
};
