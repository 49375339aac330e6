#include "battle/replay/DeveloperKeys.h"

#include "app/GameMain.h"
#include "engine/input/Input.h"

bool IsDeveloperKeyPressed(char letter) {
  if (!engine::Input::Current().IsPressed(static_cast<engine::Key>(letter))) return false;
  const engine::Ref<GameMain> game = GameMain::Instance();
  return game && game->IsGMConsole;
}
