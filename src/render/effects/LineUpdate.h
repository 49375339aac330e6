#pragma once

#include "engine/effects/Ribbons.h"
#include "engine/scene/Behaviour.h"

// Keeps the end of a line, whose points are those of the world, at its object.
class LineUpdate : public engine::Behaviour {
 public:
  // From now on the line starts where the object is now.
  void SetStartPos();

  engine::Ref<engine::LineRenderer> line;

 private:
  void OnEnabled() override { _collapseAt({}); }
  void OnStep() override;
  void _collapseAt(const engine::Vector3& kPoint);
};
void Describe(engine::Class<LineUpdate>& type);
