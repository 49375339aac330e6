#pragma once

#include "engine/core/Clock.h"
#include "engine/core/Singletons.h"

// Frees memory in three steps, each every three minutes and one minute after the other: objects that wait in
// pools, what scripts have dropped, and assets that nothing uses.
class UT_MemoryManager {
 public:
  static UT_MemoryManager* Instance() { return engine::PerGame<UT_MemoryManager>(); }

  void Init();
  void OnUpdate(float fCurrentTime);
  // Runs all three clean-up steps now, and leaves their schedule as it is.
  void ClearMemoryOnChangeMap();
  void ClearMemoryOnFastChangeMap() {}
  // Before a restart: pooled objects in use go, too.
  void UnInit();

 private:
  void Schedule(float fCurrentTime);
  void ClearPoolMemory(float fCurrentTime);
  void ClearScriptMemory(float fCurrentTime);
  void UnloadUnusedAssets(float fCurrentTime);

  static constexpr float m_fClearMemoryIntervalTime = 180;
  float m_fLastClearPoolMemoryTime = 0;
  float m_fLastUnloadUnusedAssetsTime = 0;
  float m_fLastClearScriptMemoryTime = 0;
};
