#pragma once

#include "engine/core/OrderedMap.h"
#include "engine/core/Singletons.h"
#include "launcher/pools/UT_PrefabPoolManager.h"

class RD_Gfx;

// The effects that are attached to things.
class RD_GfxManager {
 public:
  using PrefabType = UT_PrefabPoolManager::PrefabType;

  static RD_GfxManager* Instance() { return engine::PerGame<RD_GfxManager>(); }

  void Init() { m_kEntries.Clear(); }
  // Ends the effects whose time is over.
  void Update();

  // The result is the effect's id, never used again.
  int32_t RegisterActiveGfx(RD_Gfx* kGfx, bool bAutoDestroy, float fDestroyTime, float fPlaySpeed,
                            bool bPooled, PrefabType ePoolType);
  // Null for an effect that has ended.
  struct RD_GFXAttachedData {
    engine::Ref<RD_Gfx> m_kGfx;
    bool destroysItself = false;
    float destroyTime = 0;  // in process time
    bool isPooled = false;
    PrefabType pool = PrefabType::PT_GFX;
  };
  const RD_GFXAttachedData* FindGfxAttachedData(int32_t iHandler) const { return m_kEntries.Find(iHandler); }
  // Ends the effect and gives it back to its pool.
  void UnRegisterActiveGfx(int32_t iHandler);

 private:
  engine::OrderedMap<int32_t, RD_GFXAttachedData> m_kEntries;
  int32_t m_iLastHandler = 0;
};
