/*
 * Sets up the managers itself when the scene starts, since GameMain isn't used here: quality,
 * prefab pools, world and tables come first, effects and audio last. From then on each step drives
 * only the effects and the audio.
 */
#include "render/RD_TestSceneMain.h"

#include "app/device/UT_PerformanceSettings.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "config/LC_DBManager.h"
#include "engine/core/Class.h"
#include "render/audio/AD_AudioManager.h"
#include "render/effects/RD_GfxManager.h"
#include "world/data/LC_WorldManager.h"

void RD_TestSceneMain::OnStarted() {
  UT_PerformanceSettings::Instance()->InitQualityConfig();
  UT_PrefabPoolManager::Instance()->Init();
  LC_WorldManager::Instance()->InitInEditor();
  LC_DBManager::Instance()->Init(false);
  RD_GfxManager::Instance()->Init();
  AD_AudioManager::Instance()->Init();
}

void RD_TestSceneMain::OnStep() {
  RD_GfxManager::Instance()->Update();
  AD_AudioManager::Instance()->ForceUpdate();
}

void Describe(engine::Class<RD_TestSceneMain>& type) {
  type.Base<engine::Behaviour>();
}
