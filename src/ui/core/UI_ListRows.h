#pragma once

#include "engine/ui/widgets/RowList.h"

// Long lists take their rows from the pool of the screens' parts.
struct UI_ListRows : engine::RowSource {
  engine::SceneObject* Take(const std::string& templateName, engine::Transform* parent) override;
  void GiveBack(engine::SceneObject* row) override;
};
