#include "tutorial/story/Classes.h"

#include "engine/core/Class.h"
#include "tutorial/story/LC_CutSceneManager.h"
#include "tutorial/story/LC_StoryTalkSection.h"

void RegisterStoryClasses() {
  engine::Register<LC_CutSceneManager>();
  engine::Register<LC_StoryTalkSection>();
}
