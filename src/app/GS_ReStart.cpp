#include "app/GS_ReStart.h"

void GS_ReStart::OnStep() {
  if (!CanStartLoading) return;
  engine::Scenes::Load("GameApp");
  CanStartLoading = false;
}
