#include "app/GS_ReStart.h"

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Singletons.h"

void GS_ReStart::OnStep() {
  if (!CanStartLoading) return;
  engine::Singletons::EndGame();  // only now, as the objects of the old game use them to their end
  engine::Clock::SetScale(1);
  engine::Scenes::Load("GameApp");
  CanStartLoading = false;
}

void Describe(engine::Class<GS_ReStart>& type) {
  type.Base<engine::Behaviour>();
}
