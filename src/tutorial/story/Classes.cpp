#include "tutorial/story/Classes.h"

#include "tutorial/story/LC_CutSceneManager.h"

void Describe(engine::Class<LC_CutSceneManager>& type) {
  type.Base<engine::Behaviour>();
}

void RegisterStoryClasses() {
  engine::Register<LC_CutSceneManager>("LC_CutSceneManager");
}
