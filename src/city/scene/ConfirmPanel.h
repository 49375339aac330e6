#pragma once

#include <string>

#include "engine/core/Callback.h"
#include "engine/core/Math.h"

namespace engine {
class SceneObject;
}

// The scripted panels that float beside what the player is placing. A missing panel is passed over.
struct ConfirmPanel {
  // Opens the screen of that id unless it is open, and hands on its root.
  static void Open(const std::string& id, engine::Callback<void(engine::SceneObject*)> onOpen);
  // Over a point of the city.
  static void Place(engine::SceneObject* panel, const engine::Vector3& point);
  static void SetCanConfirm(engine::SceneObject* panel, bool value);
};
