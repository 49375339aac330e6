#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace engine {

// What a tap on an object or below it stands for at present: "letter 5" for a row of a list, "claim" for a
// button that does one thing after another. Without it an object stands for itself. See TapMemory.
class TapMeaning : public Component {
 public:
  static void Set(SceneObject& object, const std::string& meaning);
  // Of the nearest one at or above the object, as a number; 0 without any.
  static size_t Of(const SceneObject& object);

  size_t Number() const { return number_; }

 private:
  void OnCreated() override;
  void OnDestroyed() override;

  size_t number_ = 0;
};

void Describe(Class<TapMeaning>& type);

}  // namespace engine
