#include "render/effects/LineUpdate.h"

#include "engine/core/Class.h"
#include "engine/scene/Transform.h"

void LineUpdate::SetStartPos() {
  _collapseAt(GetTransform().Position());
}

void LineUpdate::OnStep() {
  if (line) line->SetPoint(1, GetTransform().Position());
}

void LineUpdate::_collapseAt(const engine::Vector3& kPoint) {
  if (!line) return;
  line->SetPoint(0, kPoint);
  line->SetPoint(1, kPoint);
}

void Describe(engine::Class<LineUpdate>& type) {
  type.Base<engine::Behaviour>().Field<&LineUpdate::line>().Method<&LineUpdate::SetStartPos>();
}
