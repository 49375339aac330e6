#include "app/scenes/QueueManager.h"

#include <algorithm>

void QueueManager::Add(std::shared_ptr<QueueVO> kEntry) {
  if (std::ranges::find(m_kWorking, kEntry) != m_kWorking.end()) return;
  std::erase(m_kWaiting, kEntry);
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

void QueueManager::Fill() {
  while (m_bRunning && m_kWorking.size() < m_iWindow && !m_kWaiting.empty()) {
    const std::shared_ptr<QueueVO> entry = m_kWaiting.front();
    m_kWaiting.pop_front();
    m_kWorking.push_back(entry);
    entry->LoadFunc({this, [this, entry] { Finish(entry); }});
  }
}

void QueueManager::Finish(const std::shared_ptr<QueueVO>& kEntry) {
  if (std::erase(m_kWorking, kEntry) == 0) return;  // called back already
  if (m_kWorking.empty() && m_kWaiting.empty()) OnAllDone.Raise();
  Fill();
}
