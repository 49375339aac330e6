/*
 * Lends out copies of originals and takes them back. An entry in the list is either in use or
 * waiting; Spawn prefers a waiting copy of the same original and makes a new one otherwise.
 * Messages go out while the copy is active, and their handlers may call the pool again or destroy
 * the copy, so the list is settled before they run and references are checked afterwards.
 */
#include "engine/effects/EffectPool.h"

#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"

namespace engine {

static void Broadcast(const SceneObject& root, std::string_view message) {
  for (const Ref<Transform>& each : root.GetAllBelow<Transform>())
    if (each) each->Owner()->Send(message);
}

Ref<SceneObject> EffectPool::Spawn(SceneObject& original, const Vector3& position, const Quaternion& rotation,
                                   Transform* parent) {
  // Drops copies that were destroyed elsewhere, so that none of them is handed out.
  std::erase_if(copies_, [](const Copy& copy) { return !copy.object; });
  const auto waiting = std::ranges::find_if(
      copies_, [&](const Copy& copy) { return !copy.isInUse && copy.original == &original; });
  Ref<SceneObject> object;
  if (waiting != copies_.end()) {
    waiting->isInUse = true;
    object = waiting->object;
    object->GetTransform().SetParent(parent, false);
  } else {
    object = &SceneObject::Copy(original, parent);
    copies_.push_back({object, &original, true});
  }
  Transform& pose = object->GetTransform();
  // An earlier use may have changed the scale, so it is taken from the original again.
  pose.SetLocalScale(original.GetTransform().LocalScale());
  pose.SetPosition(position);
  pose.SetRotation(rotation);
  object->SetActive(true);
  if (object) Broadcast(*object, "OnSpawned");
  return object;
}

bool EffectPool::Despawn(SceneObject& copy) {
  const Ref<SceneObject> object = &copy;
  const auto used =
      std::ranges::find_if(copies_, [&](const Copy& each) { return each.isInUse && each.object == object; });
  if (used == copies_.end()) return false;
  // It is in neither state while its handlers run, which may spawn and despawn.
  const Ref<SceneObject> original = used->original;
  // A second Despawn of this copy from a handler finds no entry and returns false.
  copies_.erase(used);
  Broadcast(copy, "OnDespawned");
  if (object) object->SetActive(false);
  if (!object) return true;
  object->GetTransform().SetParent(&GetTransform(), false);
  copies_.push_back({object, original, false});
  return true;
}

void Describe(Class<EffectPool>& type) {
  type.Base<Component>();
}

}  // namespace engine
