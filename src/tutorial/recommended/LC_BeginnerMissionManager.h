#pragma once

#include <string>
#include <vector>

#include "engine/core/ClassFwd.h"
#include "engine/core/Singletons.h"

// The chapters of missions that follow a new player's first steps. It marks missions as done and as rewarded
// in the store, ahead of the server's next value. Players from before there were chapters have none.
class LC_BeginnerMissionManager {
 public:
  enum class MissionTipType { SimpleTip = 1, ChapterTip = 2, TechTip = 3, MessageTip = 4, ChatTip = 5 };
  enum MissionState : int32_t { Open = 0, Done = 1, Rewarded = 2 };

  static LC_BeginnerMissionManager* Instance() { return engine::PerGame<LC_BeginnerMissionManager>(); }

  // ---- Chapters, from 1

  bool ChapterMissionEnable() const;
  int32_t MAX_CHAPTER_NUM() const;
  int32_t CurrentChapter() const;
  void SetCurrentChapter(int32_t chapter);
  bool IsLastChapter() const { return !ChapterMissionEnable() || CurrentChapter() >= MAX_CHAPTER_NUM(); }
  bool IsMissionAllFinished() const;
  // The level of the main city at which it opens; 99 for never.
  int32_t GetChapterLimit(int32_t chapter) const;
  void StartFirstChapter();
  void FinishCurrentChapter();

  // ---- Tips

  bool HasShowChapterStartTip() const { return !ChapterMissionEnable() || hasShowChapterStartTip; }
  void SetHasShowChapterStartTip(bool value) { hasShowChapterStartTip = value; }
  bool CheckCanShowChapterTip() const;
  // Announces a chapter that has just begun, if there is one.
  void ShowChapterTip();
  void ShowChapterTip(int32_t chapterNum, bool chapterEnd) const;
  // A simple one is "blue" or "red"; a chapter is at its "start" or "end".
  void ShowMissionTip(MissionTipType type, const std::string& dColor, int32_t chapter = -1,
                      const std::string& chapterState = "") const;

  // ---- Missions

  int32_t GetMissionDoneCondition(int32_t taskID) const;  // the progress that it needs
  int32_t GetMissionState(int32_t taskID);
  void GetSingleMissionReward(int32_t missionID);
  bool CheckCanGetChapterReward();
  // Collects for all missions of the chapter, once all are done.
  bool GetChapterMissionReward();
  bool CheckMissionIsInChapter(int32_t chapter, int32_t missionID) const;
  // For the red dot: those that can be collected, and the chapter's own.
  int32_t GetCanReceiveRewardNum();

  // ---- Guides

  bool StartMissionConditionTutorial(int32_t missionID) const;
  int32_t GetMissionTutorialID(int32_t chapter) const { return chapter; }
  void ShowMissionTutorial(int32_t missionTutorialID) const;

 private:
  friend void Describe(engine::Class<LC_BeginnerMissionManager>& type);

  // Those of the current chapter that the store knows.
  std::vector<int32_t> _currentMissions() const;

  bool hasShowChapterStartTip = true;
};
