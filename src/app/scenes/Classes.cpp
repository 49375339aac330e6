#include "app/scenes/Classes.h"

#include "app/scenes/LC_SceneBase.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/LC_Scene_GameStart.h"
#include "app/scenes/Pv_SceneLoader.h"
#include "app/scenes/Pv_SceneLoaderBackGround.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "engine/core/Class.h"

void RegisterScenesClasses() {
  engine::Register<UT_CoroutineManager>();
  engine::Register<LC_SceneManager>();
  engine::Register<LC_SceneBase>();
  engine::Register<LC_Scene_GameStart>();
  engine::Register<Pv_SceneLoader>();
  engine::Register<Pv_SceneLoaderBackGround>();
}
