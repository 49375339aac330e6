#include "stores/LC_SemaphoreManager.h"

#include "engine/core/Class.h"
#include "engine/core/Object.h"

LC_SemaphoreManager::Key::Key(const LC_Semaphore& semaphore)
    : tag(semaphore.m_eSemaphoreTag), id1(semaphore.m_ullSemaphoreID1), id2(semaphore.m_ullSemaphoreID2) {}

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

void Describe(engine::Class<LC_SemaphoreManager>& type) {
  using T = LC_SemaphoreManager;
  using enum T::SemaphoreTag;
  type.Scriptable()
      .Enum<ST_NONE, ST_ASSET_RESOURCE_CONTENT, ST_ASSET_ACTION_CONTENT, ST_ASSET_ACTION_ENTRY,
            ST_WORLD_DATA_CONTENT, ST_WORLD_DATA_ENTRY, ST_CHAT_CHANNEL_VERSION, ST_CHAT_CHANNEL_TITLE,
            ST_CHAT_ASSETS, ST_CHAT_CHANNEL_ENTRY, ST_INJURED_UNIT, ST_INJURED_UNIT_ENTRY, ST_ITEM_STRUCT,
            ST_ITEM_ENTRY, ST_LEAGUE_DATA, ST_MAIL_SNAP_DATA, ST_ASSET_MAIL_BATTLE_INFO_ENTRY,
            ST_MAIL_SIMPLE_DATA, ST_MAIL_DETAIL_DATA, ST_HERO_ASSET_DATA, ST_HERO_RESURRECTION,
            ST_ASSET_PRISON, ST_ASSET_LOCALACTION, ST_ASSET_BUILDING, ST_ASSET_BACK_PACK, ST_ASSET_RADAR,
            ST_LEAGUE_EXTRA, ST_ASSET_LEAGUE, ST_ASSET_MARKET_RECEIVE, ST_ASSET_CHAT_TRANSLATE,
            ST_LEAGUE_OPEN_DEPOT, ST_NEW_CHAT_TITLE, ST_PRIVATE_CHAT, ST_PRIVATE_CHAT_MAIL,
            ST_PRIVATE_CHAT_TRANSLATE, ST_PRIVATE_CHAT_NEW_MESSAGE, ST_PRIVATE_CHAT_RECORD_MESSAGE,
            ST_ASSET_ACCOUNT, ST_LEAGUE_MESSAGE, ST_LEAGUE_HELP, ST_LEAGUE_STATE, ST_LEAGUE_BOX,
            ST_MULTI_MAIL_TRANSLATE, ST_BEGINNERMISSION>()
      .StaticProperty<&T::Instance>()
      .Method<&T::Init>()
      .Method<&T::MarkSemaphore>()
      .Method<&T::InitSemaphoreVersion>()
      .Method<&T::CheckSemaphoreVersion>();
}

void Describe(engine::Class<LC_Semaphore>& type) {
  using T = LC_Semaphore;
  type.Scriptable()
      .New<int32_t, uint64_t, uint64_t>()
      .Field<&T::m_eSemaphoreTag>()
      .Field<&T::m_ullSemaphoreID1>()
      .Field<&T::m_ullSemaphoreID2>()
      .Field<&T::m_iVersion>()
      .Method<&T::Init>()
      .Method<&T::Check>();
}

void Describe(engine::Class<LC_SemaphoreGroup>& type) {
  using T = LC_SemaphoreGroup;
  type.Scriptable()
      .New<>()
      .Property<&T::pro_ChechedFlag>()
      .Method<&T::ReUse>()
      .Method<&T::AddSemaphore>()
      .Method<&T::InitAllSemaphore>()
      .Method<&T::Check>();
}
