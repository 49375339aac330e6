/*
 * Keeps waiting jobs sorted by priority and starts them from the front while the queue is running
 * and the window has room. A job's callback leads to Finish, which frees its place and fills it
 * again. Pausing holds back new starts but leaves a running job alone.
 */
#include "app/scenes/QueueManager.h"

#include <algorithm>

#include "util/CommonUtil.h"

void QueueManager::Add(std::shared_ptr<QueueVO> kEntry) {
  if (std::ranges::find(m_kWorking, kEntry) != m_kWorking.end()) return;
  std::erase(m_kWaiting, kEntry);
  // Stops at the first equal priority, so of equals the latest added goes first: adding 2 to 1, 2,
  // 3 puts it right after 1.
  const auto place = std::ranges::find_if(
      m_kWaiting, [&](const auto& waiting) { return waiting->Priority >= kEntry->Priority; });
  m_kWaiting.insert(place, std::move(kEntry));
  Fill();
}

void QueueManager::Cancel(const std::shared_ptr<QueueVO>& kEntry) {
  std::erase(m_kWaiting, kEntry);
}

void QueueManager::SetRunningFlag(bool bRunning) {
  m_bRunning = bRunning;
  Fill();
}

std::string QueueManager::ToString() const {
  std::vector<std::shared_ptr<QueueVO>> all = m_kWorking;
  all.insert(all.end(), m_kWaiting.begin(), m_kWaiting.end());
  return CommonUtil::ForeachToString(all, ", ", [](const auto& entry) { return entry->Label; });
}

void QueueManager::Fill() {
  while (m_bRunning && m_kWorking.size() < m_iWindow && !m_kWaiting.empty()) {
    const std::shared_ptr<QueueVO> entry = m_kWaiting.front();
    m_kWaiting.pop_front();
    // Has to come before LoadFunc, which may call back at once: Finish would otherwise not find
    // the entry, and it would block the window.
    m_kWorking.push_back(entry);
    entry->LoadFunc({this, [this, entry] { Finish(entry); }});
  }
}

void QueueManager::Finish(const std::shared_ptr<QueueVO>& kEntry) {
  if (std::erase(m_kWorking, kEntry) == 0) return;  // called back already
  if (m_kWorking.empty() && m_kWaiting.empty()) OnAllDone.Raise();
  Fill();
}
