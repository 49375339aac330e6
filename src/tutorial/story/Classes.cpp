#include "tutorial/story/Classes.h"

#include "engine/core/Class.h"
#include "tutorial/story/CutScenes.h"
#include "tutorial/story/LC_CutSceneManager.h"
#include "tutorial/story/LC_DrawCardDirector.h"
#include "tutorial/story/LC_StoryTalkSection.h"
#include "tutorial/story/OnSkip.h"
#include "tutorial/story/TimelineClips.h"

void RegisterStoryClasses() {
  engine::Register<LC_StoryTalkSection>();
  engine::Register<LC_CutSceneManager>();
  engine::Register<LC_CutScene_Base>();
  engine::Register<LC_CutScene_LuaScript>();
  engine::Register<LC_CutScene_TimeLine>();
  engine::Register<OnSkip>();
  engine::Register<LC_DrawCardDirector>();
  engine::Register<StroyTalk>();
  engine::Register<SceneChanger>();
  engine::Register<MeshAnimation>();
  engine::Register<DrawCardIdle>();
  engine::Register<LoadDrawCard>();
  engine::Register<LoadHeroDetailInfo>();
  engine::Register<LoadItemInfo>();
  engine::Register<LoadResltUI>();
  engine::Register<LoadTailGfx>();
}
