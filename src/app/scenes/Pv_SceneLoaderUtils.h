#pragma once

#include <memory>
#include <string>

#include "engine/core/Object.h"

namespace engine {
class SceneLoad;
}
class Pv_SceneLoader;

struct Pv_SceneLoaderUtils {
  // The loading screen; none, with a warning in the log, where there isn't one.
  static engine::Ref<Pv_SceneLoader> GetLoader();
  // Null when there is no such scene.
  static std::shared_ptr<engine::SceneLoad> LoadLevelAsync(const std::string& level, bool isAdditive);
};
