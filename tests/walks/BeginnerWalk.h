#pragma once

#include "walks/Walk.h"

// A walk of players who have yet to take the tutorials.
class BeginnerWalk : public Walk {
 public:
  static constexpr const char* overlay = "UI_SYSTEM_BEGINNER_TUTORIAL";
  static constexpr const char* talk = "UI_SYSTEM_STORY_TALK";
  static constexpr const char* guide = "UI_SYSTEM_RECOMMEND_TUTORIAL";
  static constexpr const char* battle = "UI_SYSTEM_BattleECS";
  static constexpr const char* chapterEnd = "UI_SYSTEM_BEGINNER_MISSION_TIP_CHAPTER_END";
  static constexpr const char* chapterStart = "UI_SYSTEM_BEGINNER_MISSION_TIP_CHAPTER_START";

  BeginnerWalk() { Server().Game().SetTutorials(true); }

  // On the server. The player still has his missions, and no name of his own.
  void SkipFirstSteps();
  void BeginChapter(uint32_t id);  // of missions
  static bool CanMoveCamera();
};
