#pragma once

#include "engine/scene/SceneObject.h"

// A panel for developers, which lists the debug lines of the last battle when it is first shown after one.
class BattleDebug : public engine::Behaviour {
 public:
  engine::Ref<engine::SceneObject> OriginT;  // a row: it has a text
  engine::Ref<engine::RectTransform> ScrollP;

 private:
  void OnEnabled() override;

  bool HasInitData = false;
};
void Describe(engine::Class<BattleDebug>& type);
