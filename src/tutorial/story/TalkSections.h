#pragma once

#include "tutorial/beginner/LC_BeginnerTutorialSectionBase.h"
#include "tutorial/story/LC_StoryTalkSection.h"

// A talk, which a scripted screen shows line by line. The screen tells when it has moved to another line, and
// when the talk is over or skipped.
class TalkSectionBase : public LC_BeginnerTutorialSectionBase {
 public:
  // Throws when the row doesn't name a speaker for each line.
  TalkSectionBase(const Row& kRow, const char* kScreen);

  void Start() override;
  void End() override;

 protected:
  virtual void _continueCallback(int32_t iTalkIndex) { m_iCurTalkIndex = iTalkIndex; }
  virtual void _skipCallback() { m_bComplete = true; }
  bool _isScreenOpen() const;

  LC_StoryTalkSection::List m_kTalkList;
  int32_t m_iCurTalkIndex = -1;

 private:
  const char* m_kScreen;
};

// In a tutorial. The overlay may show a part of a screen beside it.
class LC_BeginnerTutorialSection_Talk : public TalkSectionBase {
 public:
  explicit LC_BeginnerTutorialSection_Talk(const Row& kRow)
      : TalkSectionBase(kRow, "UI_SYSTEM_STORY_TALK"), m_kFocus(kRow) {}

  bool UpdateLogic(double fProcessTime) override;

 private:
  void _continueCallback(int32_t iTalkIndex) override;
  void _skipCallback() override;
  void _showTutorialUI() const;

  const Offsets m_kFocus;
};

// In a cut scene, whose timeline starts it. No tutorial runs it, so it ends itself.
class LC_BeginnerTutorialSection_TalkTimeLine : public TalkSectionBase {
 public:
  static constexpr const char* screen = "UI_SYSTEM_STORY_TALK_CUTSCENE";

  explicit LC_BeginnerTutorialSection_TalkTimeLine(const Row& kRow);

  // The cut scene's timeline that follows the talk; -1 for none.
  void SetFinishiTimeLineIndex(int32_t index) { m_OnFinishGotoNextTimeLine = index; }
  bool UpdateLogic(double) override { return !m_bComplete; }
  void End() override;

 private:
  void _skipCallback() override;

  int32_t m_OnFinishGotoNextTimeLine = -1;
};
