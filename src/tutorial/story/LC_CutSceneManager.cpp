#include "tutorial/story/LC_CutSceneManager.h"

#include "engine/core/Class.h"

void Describe(engine::Class<LC_CutSceneManager>& type) {
  type.Base<engine::Behaviour>().Scriptable();
}
