#include "app/GS_ReStart.h"

#include "engine/core/Class.h"

void GS_ReStart::OnStep() {
  if (!CanStartLoading) return;
  engine::Scenes::Load("GameApp");
  CanStartLoading = false;
}

void Describe(engine::Class<GS_ReStart>& type) {
  type.Base<engine::Behaviour>();
}
