#include "app/GameMain.h"

// The first scene, loaded again, brings new objects in place of all others.
engine::Task GameMain::UnloadAll() {
  Instance()->_initAssets();
  engine::Scenes::Load("GameApp");
  co_return;
}
