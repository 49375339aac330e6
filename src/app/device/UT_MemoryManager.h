#pragma once

#include "engine/core/Clock.h"
#include "engine/core/Singletons.h"

// Frees memory in three steps, each every three minutes and one minute after the other: objects that wait in
// pools, what scripts have dropped, and assets that nothing uses.
class UT_MemoryManager {
 public:
  static UT_MemoryManager* Instance() { return engine::PerGame<UT_MemoryManager>(); }

  void Init();
  void OnUpdate(double fCurrentTime);
  // Runs all three clean-up steps now, and leaves their schedule as it is.
  void ClearMemoryOnChangeMap();
  void ClearMemoryOnFastChangeMap() {}
  // Before a restart: pooled objects in use go, too.
  void UnInit();

 private:
  void Schedule(double fCurrentTime);
  void ClearPoolMemory(double fCurrentTime);
  void ClearScriptMemory(double fCurrentTime);
  void UnloadUnusedAssets(double fCurrentTime);

  static constexpr float m_fClearMemoryIntervalTime = 180;
  double m_fLastClearPoolMemoryTime = 0;
  double m_fLastUnloadUnusedAssetsTime = 0;
  double m_fLastClearScriptMemoryTime = 0;
};
