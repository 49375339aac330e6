#pragma once

#include "engine/core/OrderedMap.h"
#include "launcher/pools/UT_PrefabPoolManager.h"

class RD_Gfx;

// The effects that are attached to things.
class RD_GfxManager {
 public:
  using PrefabType = UT_PrefabPoolManager::PrefabType;

  static RD_GfxManager* Instance() {
    static RD_GfxManager instance;
    return &instance;
  }

  void Init() { m_kEntries.Clear(); }
  // Ends what is due.
  void Update();

  // The result is the effect's id, never used again.
  int32_t RegisterActiveGfx(RD_Gfx* kGfx, bool bAutoDestroy, float fDestroyTime, float fPlaySpeed,
                            bool bPooled, PrefabType ePoolType);
  // Ends the effect and gives it back to its pool.
  void UnRegisterActiveGfx(int32_t iHandler);

 private:
  struct Entry {
    engine::Ref<RD_Gfx> gfx;
    bool destroysItself;
    float destroyTime;  // in process time
    bool isPooled;
    PrefabType pool;
  };
  engine::OrderedMap<int32_t, Entry> m_kEntries;
  int32_t m_iLastHandler = 0;
};
