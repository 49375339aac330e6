#pragma once

#include "engine/scene/SceneObject.h"

// One block of a group's formation: the places where its models start, in the order in which they are filled.
class LC_BattleMatrix : public engine::Component {
 public:
  // The next one, or null.
  engine::Transform* PopTransform() { return IsFull() ? nullptr : &objs[CurrentIndex++]->GetTransform(); }
  bool IsFull() const { return CurrentIndex >= objs.size(); }
  void ReUse() { CurrentIndex = 0; }

  size_t CurrentIndex = 0;
  std::vector<engine::Ref<engine::SceneObject>> objs;
};
void Describe(engine::Class<LC_BattleMatrix>& type);
