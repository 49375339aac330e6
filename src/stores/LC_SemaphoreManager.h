#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/core/ClassFwd.h"
#include "engine/core/Singletons.h"

class LC_Semaphore;

// Counts the changes of things, for those who look now and then whether something changed. Marks are made
// through LC_Helper::MarkSemaphore.
class LC_SemaphoreManager {
 public:
  // What changed. Where a tag narrows it to one object, the ids say which.
  enum SemaphoreTag : int32_t {
    ST_NONE = 0,
    ST_ASSET_RESOURCE_CONTENT = 1,
    ST_ASSET_ACTION_CONTENT = 2,
    ST_ASSET_ACTION_ENTRY = 3,
    ST_WORLD_DATA_CONTENT = 4,
    ST_WORLD_DATA_ENTRY = 5,  // world data id
    ST_CHAT_CHANNEL_VERSION = 6,
    ST_CHAT_CHANNEL_TITLE = 7,
    ST_CHAT_ASSETS = 8,
    ST_CHAT_CHANNEL_ENTRY = 9,
    ST_INJURED_UNIT = 10,
    ST_INJURED_UNIT_ENTRY = 11,  // unit type id
    ST_ITEM_STRUCT = 12,
    ST_ITEM_ENTRY = 13,
    ST_LEAGUE_DATA = 14,
    ST_MAIL_SNAP_DATA = 15,
    ST_ASSET_MAIL_BATTLE_INFO_ENTRY = 16,  // battle id
    ST_MAIL_SIMPLE_DATA = 17,
    ST_MAIL_DETAIL_DATA = 18,
    ST_HERO_ASSET_DATA = 19,
    ST_HERO_RESURRECTION = 20,
    ST_ASSET_PRISON = 21,
    ST_ASSET_LOCALACTION = 22,
    ST_ASSET_BUILDING = 23,
    ST_ASSET_BACK_PACK = 24,
    ST_ASSET_RADAR = 25,
    ST_LEAGUE_EXTRA = 26,
    ST_ASSET_LEAGUE = 27,
    ST_ASSET_MARKET_RECEIVE = 28,
    ST_ASSET_CHAT_TRANSLATE = 29,  // entry key, entry index
    ST_LEAGUE_OPEN_DEPOT = 30,
    ST_NEW_CHAT_TITLE = 31,
    ST_PRIVATE_CHAT = 32,
    ST_PRIVATE_CHAT_MAIL = 33,
    ST_PRIVATE_CHAT_TRANSLATE = 34,       // entry key, entry id
    ST_PRIVATE_CHAT_NEW_MESSAGE = 35,     // the partner's user id
    ST_PRIVATE_CHAT_RECORD_MESSAGE = 36,  // the partner's user id
    ST_ASSET_ACCOUNT = 38,
    ST_LEAGUE_MESSAGE = 39,
    ST_LEAGUE_HELP = 40,
    ST_LEAGUE_STATE = 41,
    ST_LEAGUE_BOX = 42,
    ST_MULTI_MAIL_TRANSLATE = 43,  // entry key, entry id
    ST_BEGINNERMISSION = 44
  };

  static LC_SemaphoreManager* Instance() { return engine::PerGame<LC_SemaphoreManager>(); }

  // Forgets all marks.
  void Init() { m_kSemaphoreVersionMap.clear(); }

  void MarkSemaphore(const LC_Semaphore& key);
  // From now on the key tells of later changes only.
  void InitSemaphoreVersion(LC_Semaphore& key) const;
  // Whether there was a change since the key's holder last looked. Unless told to update, the key goes on to
  // report it.
  bool CheckSemaphoreVersion(LC_Semaphore& key, bool bUpdate) const;

 private:
  struct Key {
    explicit Key(const LC_Semaphore& semaphore);
    bool operator==(const Key&) const = default;

    int32_t tag;
    uint64_t id1, id2;
  };
  struct Hash {
    size_t operator()(const Key& key) const {
      return static_cast<uint32_t>(key.tag) ^ static_cast<uint32_t>(key.id1) ^ static_cast<uint32_t>(key.id2);
    }
  };
  std::unordered_map<Key, int32_t, Hash> m_kSemaphoreVersionMap;
};
void Describe(engine::Class<LC_SemaphoreManager>& type);

// One thing that may change, and the version of it that the holder last saw.
class LC_Semaphore {
 public:
  LC_Semaphore() = default;
  LC_Semaphore(int32_t iTag, uint64_t ullID1, uint64_t ullID2)
      : m_eSemaphoreTag(iTag), m_ullSemaphoreID1(ullID1), m_ullSemaphoreID2(ullID2) {}

  void Init() { LC_SemaphoreManager::Instance()->InitSemaphoreVersion(*this); }
  bool Check(bool bUpdateVersion) {
    return LC_SemaphoreManager::Instance()->CheckSemaphoreVersion(*this, bUpdateVersion);
  }

  int32_t m_eSemaphoreTag = LC_SemaphoreManager::ST_NONE;
  uint64_t m_ullSemaphoreID1 = 0;
  uint64_t m_ullSemaphoreID2 = 0;
  int32_t m_iVersion = 0;
};
void Describe(engine::Class<LC_Semaphore>& type);

// Several semaphores that a screen checks together.
class LC_SemaphoreGroup {
 public:
  void ReUse() { m_kSemaphoreList.clear(); }
  void AddSemaphore(std::shared_ptr<LC_Semaphore> key);

  void InitAllSemaphore();
  // Reports one change at a time, in the order of the keys.
  bool Check(bool bUpdateVersion);
  // The tag of the change that was reported last.
  int32_t pro_ChechedFlag() const { return m_iChechedFlag; }

 private:
  std::vector<std::shared_ptr<LC_Semaphore>> m_kSemaphoreList;
  int32_t m_iChechedFlag = 0;
};
void Describe(engine::Class<LC_SemaphoreGroup>& type);
