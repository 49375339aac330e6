#include "tutorial/story/Classes.h"

#include "engine/core/Class.h"
#include "tutorial/story/LC_CutSceneManager.h"

void RegisterStoryClasses() {
  engine::Register<LC_CutSceneManager>();
}
