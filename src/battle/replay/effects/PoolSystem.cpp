/*
 * Keeps used objects in queues by name. Alloc wakes the one that has waited longest and copies a
 * cached template only when no live one is left; Dalloc switches an object off and queues it for
 * the next Alloc.
 */
#include "battle/replay/effects/PoolSystem.h"

#include "engine/assets/Resources.h"
#include "engine/core/Log.h"

using engine::Ref;
using engine::SceneObject;

Ref<SceneObject> PoolSystem::GetCacheRes(const std::string& assetPath, const std::string& assetName) {
  const auto [entry, isNew] = resGoCacheDic.try_emplace(assetName);
  if (isNew) {
    entry->second = engine::Resources::Load<SceneObject>(assetPath + "/" + assetName);
    if (!entry->second) engine::Log::Error("The battle lacks its resource " + assetPath + "/" + assetName);
  }
  return entry->second.Reference();
}

Ref<SceneObject> PoolSystem::Alloc(const std::string& assetPath, const std::string& assetName) {
  for (auto& waiting = dynamicPool[assetName]; !waiting.empty();) {
    const Ref<SceneObject> object = waiting.front();
    waiting.pop_front();
    if (!object) continue;  // it went with its parent
    object->SetActive(true);
    return object;
  }
  const Ref<SceneObject> source = GetCacheRes(assetPath, assetName);
  if (!source) return nullptr;
  SceneObject& object = SceneObject::Copy(*source);
  // Dalloc files an object under its own name, so the copy must carry the name that Alloc is asked
  // for.
  object.SetName(assetName);
  return &object;
}

void PoolSystem::Dalloc(SceneObject& go) {
  dynamicPool[go.Name()].emplace_back(&go);
  go.SetActive(false);
}

void PoolSystem::ClearPool() {
  for (const auto& [name, waiting] : std::exchange(dynamicPool, {}))
    for (const Ref<SceneObject>& object : waiting)
      if (object) engine::Destroy(object);
  resGoCacheDic.clear();
  // Comes last, after the cache has let go of its templates, so that they can be released too.
  engine::Content::ReleaseUnused();
}
