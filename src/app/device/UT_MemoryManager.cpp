#include "app/device/UT_MemoryManager.h"

#include "app/log/GS_GameLog.h"
#include "app/lua/LC_LuaManager.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/time/UT_TimeManager.h"
#include "engine/assets/Content.h"
#include "engine/core/Allocator.h"

using enum UT_PrefabPoolManager::PrefabType;
using PrefabType = UT_PrefabPoolManager::PrefabType;

static constexpr int collect = 2;  // what scripts call a full collection

static constexpr PrefabType released[] = {PT_UI,
                                          PT_TEXTURE,
                                          PT_MODEL,
                                          PT_GFX,
                                          PT_GFX_WORLD,
                                          PT_GFX_RTS,
                                          PT_ART_CHARACTER_ARMS,
                                          PT_ART_CHARACTER_SPLICE,
                                          PT_ART_WORLD,
                                          PT_TERRAIN,
                                          PT_DECO,
                                          PT_CUT_SCENE,
                                          PT_SPRITE,
                                          PT_LOGIC,
                                          PT_ART_CITY};

void UT_MemoryManager::Init() {
  Schedule(UT_TimeManager::Instance()->GetProcessTime());
}

void UT_MemoryManager::Schedule(double fCurrentTime) {
  m_fLastClearPoolMemoryTime = fCurrentTime;
  m_fLastClearScriptMemoryTime = fCurrentTime + 0.3f * m_fClearMemoryIntervalTime;
  m_fLastUnloadUnusedAssetsTime = fCurrentTime + 0.6f * m_fClearMemoryIntervalTime;
}

void UT_MemoryManager::OnUpdate(double fCurrentTime) {
  const auto scenes = LC_SceneManager::Instance();
  if (scenes && scenes->IsMapLoading()) return Schedule(fCurrentTime);
  const auto isDue = [&](double last) { return fCurrentTime > last + m_fClearMemoryIntervalTime; };
  if (isDue(m_fLastClearPoolMemoryTime)) ClearPoolMemory(fCurrentTime);
  if (isDue(m_fLastClearScriptMemoryTime)) ClearScriptMemory(fCurrentTime);
  if (isDue(m_fLastUnloadUnusedAssetsTime)) UnloadUnusedAssets(fCurrentTime);
}

void UT_MemoryManager::ClearMemoryOnChangeMap() {
  ClearPoolMemory(m_fLastClearPoolMemoryTime);
  ClearScriptMemory(m_fLastClearScriptMemoryTime);
  UnloadUnusedAssets(m_fLastUnloadUnusedAssetsTime);
  engine::ReturnFreedMemory();
}

void UT_MemoryManager::UnInit() {
  for (const PrefabType type : released) UT_PrefabPoolManager::Instance()->ReleaseMemory(type, true, true);
  engine::Content::ReleaseUnused();
}

void UT_MemoryManager::ClearPoolMemory(double fCurrentTime) {
  m_fLastClearPoolMemoryTime = fCurrentTime;
  const engine::Stopwatch stopwatch;
  for (const PrefabType type : released)
    UT_PrefabPoolManager::Instance()->ReleaseMemory(type, type != PT_UI, false);
  GS_GameLog::LogFormat("ClearPoolMemory took {0}ms", stopwatch.Milliseconds());
}

void UT_MemoryManager::ClearScriptMemory(double fCurrentTime) {
  m_fLastClearScriptMemoryTime = fCurrentTime;
  const engine::Stopwatch stopwatch;
  LC_LuaManager::Instance()->LuaGC(collect, 0);
  GS_GameLog::LogFormat("GC Collect took {0}ms", stopwatch.Milliseconds());
}

void UT_MemoryManager::UnloadUnusedAssets(double fCurrentTime) {
  m_fLastUnloadUnusedAssetsTime = fCurrentTime;
  const engine::Stopwatch stopwatch;
  engine::Content::ReleaseUnused();
  GS_GameLog::LogFormat("UnloadUnusedAssets took {0}ms", stopwatch.Milliseconds());
}
