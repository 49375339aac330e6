#include "stores/LC_SemaphoreManager.h"

#include "engine/core/Object.h"

LC_SemaphoreManager::Key::Key(const LC_Semaphore& semaphore)
    : tag(semaphore.m_eSemaphoreTag), id1(semaphore.m_ullSemaphoreID1), id2(semaphore.m_ullSemaphoreID2) {}

LC_SemaphoreManager* LC_SemaphoreManager::Instance() {
  static LC_SemaphoreManager instance;
  return &instance;
}

void LC_SemaphoreManager::MarkSemaphore(const LC_Semaphore& key) {
  ++m_kSemaphoreVersionMap[Key(key)];
}

void LC_SemaphoreManager::InitSemaphoreVersion(LC_Semaphore& key) const {
  const auto found = m_kSemaphoreVersionMap.find(Key(key));
  key.m_iVersion = found == m_kSemaphoreVersionMap.end() ? 0 : found->second;
}

bool LC_SemaphoreManager::CheckSemaphoreVersion(LC_Semaphore& key, bool bUpdate) const {
  const auto found = m_kSemaphoreVersionMap.find(Key(key));
  if (found == m_kSemaphoreVersionMap.end() || found->second == key.m_iVersion) return false;
  if (bUpdate) key.m_iVersion = found->second;
  return true;
}

void LC_SemaphoreGroup::AddSemaphore(std::shared_ptr<LC_Semaphore> key) {
  if (!key) throw engine::NullReference();
  m_kSemaphoreList.push_back(std::move(key));
}

void LC_SemaphoreGroup::InitAllSemaphore() {
  for (const auto& key : m_kSemaphoreList) key->Init();
}

bool LC_SemaphoreGroup::Check(bool bUpdateVersion) {
  for (const auto& key : m_kSemaphoreList) {
    if (!key->Check(bUpdateVersion)) continue;
    m_iChechedFlag = key->m_eSemaphoreTag;
    return true;
  }
  return false;
}
