#pragma once

#include <vector>

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

// Shorthand for look-ups on scene objects. Nothing in the client uses it.
struct UT_ObjectExtension {
  // In their order.
  static std::vector<engine::Ref<engine::Transform>> GetAllChild(const engine::Transform& transform) {
    return {transform.Children().begin(), transform.Children().end()};
  }

  // Of a scene object; none, with an error in the log, for anything else.
  template <class T>
  static engine::Ref<T> GetComponent(engine::Object* object) {
    const auto* sceneObject = dynamic_cast<engine::SceneObject*>(object);
    const engine::Ref<T> component = sceneObject ? sceneObject->Get<T>() : nullptr;
    if (!component) engine::Log::Error("UI Load Error");
    return component;
  }
};
