#pragma once

#include <deque>
#include <map>
#include <string>

#include "engine/scene/Scene.h"

// Hands out the battle's bullets, flashes and hits, which are copies of built-in templates, and takes them
// back to be used again. Objects and templates are known by their name alone.
class PoolSystem : public engine::Behaviour {
 public:
  static engine::Ref<PoolSystem> Instance() {
    if (const auto pool = engine::Single<PoolSystem>()) return pool;
    return &engine::SceneObject::New("PoolSystem").Add<PoolSystem>();
  }

  // A template that is missing is logged once, and gives null until the pool is cleared.
  engine::Ref<engine::SceneObject> GetCacheRes(const std::string& assetPath, const std::string& assetName);
  // Active, and otherwise as it was given back.
  engine::Ref<engine::SceneObject> Alloc(const std::string& assetPath, const std::string& assetName);
  void Dalloc(engine::SceneObject& go);

  // Destroys what waits in it, and forgets the templates.
  void ClearPool();
  void DestroySelf() { engine::DestroyNow(Owner()); }

 private:
  std::map<std::string, std::deque<engine::Ref<engine::SceneObject>>> dynamicPool;  // the oldest first
  std::map<std::string, engine::Held<engine::SceneObject>> resGoCacheDic;
};
