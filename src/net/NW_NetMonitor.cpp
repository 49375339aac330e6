#include "net/NW_NetMonitor.h"

#include <algorithm>
#include <cmath>

#include "app/time/UT_TimeManager.h"
#include "engine/net/HttpRequest.h"

void NW_NetMonitor::Init() {
  m_kDownLoad = {};
  m_kUpLoad = {};
  m_eSortType = ST_COUNT;
}

void NW_NetMonitor::StartMonitor() {
  if (m_bActive) return;
  ReUse();
  m_bActive = true;
  m_fBeginMonitorTime = m_fEndMonitorTime = m_fLastUpdatePerSecTime =
      UT_TimeManager::Instance()->GetProcessTime();
}

void NW_NetMonitor::ReUse() {
  const SortType eSortType = m_eSortType;
  *this = {};
  m_eSortType = eSortType;
}

void NW_NetMonitor::Update(double fCurrentTime) {
  if (!m_bActive) return;
  m_fEndMonitorTime = fCurrentTime;
  if (fCurrentTime < m_fLastUpdatePerSecTime + 1) return;
  m_fLastUpdatePerSecTime = fCurrentTime;
  for (Traffic* traffic : {&m_kDownLoad, &m_kUpLoad}) {
    traffic->m_iMaxMsgSizeInPerSec = std::max(traffic->m_iMaxMsgSizeInPerSec, traffic->m_iMsgSizeInPerSec);
    traffic->m_iMaxMsgCountInPerSec = std::max(traffic->m_iMaxMsgCountInPerSec, traffic->m_iMsgCountInPerSec);
    traffic->m_iMsgSizeInPerSec = traffic->m_iMsgCountInPerSec = 0;
  }
}

NW_NetMonitor::MsgRecord& NW_NetMonitor::_record(Traffic& traffic, const std::string& kUrl, int32_t iSize) {
  traffic.m_iTotalMsgSize += iSize;
  traffic.m_iMsgSizeInPerSec += iSize;
  ++traffic.m_iTotalMsgCount;
  ++traffic.m_iMsgCountInPerSec;
  MsgRecord& record = traffic.m_kMsgRecordMap[kUrl];
  record.m_url = kUrl;
  ++record.m_iMsgCount;
  record.m_iMsgTotalSize += iSize;
  return record;
}

void NW_NetMonitor::_sort(Traffic& traffic) const {
  traffic.m_kMsgRecordSortList.clear();
  for (const auto& [url, record] : traffic.m_kMsgRecordMap) traffic.m_kMsgRecordSortList.push_back(&record);
  std::ranges::stable_sort(traffic.m_kMsgRecordSortList, std::ranges::greater(),
                           m_eSortType == ST_COUNT ? &MsgRecord::m_iMsgCount : &MsgRecord::m_iMsgTotalSize);
}

void NW_NetMonitor::RecordMsg_Download(const std::string& kUrl, int32_t iSize, float fDelay) {
  if (!m_bActive) return;
  MsgRecord& record = _record(m_kDownLoad, kUrl, iSize);
  record.m_fLastDelay = fDelay;
  record.m_fTotalDelay += fDelay;
  record.m_fAvgDelay = record.m_fTotalDelay / static_cast<float>(record.m_iMsgCount);
  _sort(m_kDownLoad);
}

void NW_NetMonitor::RecordMsg_UpLoad(const std::string& kUrl, int32_t iSize) {
  if (!m_bActive) return;
  _record(m_kUpLoad, kUrl, iSize);
  _sort(m_kUpLoad);
}

void NW_NetMonitor::RecordAnswer(const std::string& kUrl, const engine::HttpRequest& request,
                                 double fStartTime) {
  const double delay = (UT_TimeManager::Instance()->GetProcessTime() - fStartTime) * 1000;
  RecordMsg_Download(kUrl, static_cast<int32_t>(request.Response()->body.size()), std::trunc(delay));
}
