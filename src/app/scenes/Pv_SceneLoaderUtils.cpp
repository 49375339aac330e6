/*
 * Finds the loading screen by searching the scenes on each call, and starts plain scene loads,
 * either additive or not.
 */
#include "app/scenes/Pv_SceneLoaderUtils.h"

#include "app/scenes/Pv_SceneLoader.h"
#include "engine/core/Log.h"

engine::Ref<Pv_SceneLoader> Pv_SceneLoaderUtils::GetLoader() {
  const auto loader = engine::Scenes::FindFirst<Pv_SceneLoader>();
  // The null is still returned, so callers have to check it.
  if (!loader) engine::Log::Warning("Don't have any scene loader in this scene.");
  return loader;
}

std::shared_ptr<engine::SceneLoad> Pv_SceneLoaderUtils::LoadLevelAsync(const std::string& level,
                                                                       bool isAdditive) {
  return isAdditive ? engine::Scenes::LoadMore(level) : engine::Scenes::Load(level);
}
