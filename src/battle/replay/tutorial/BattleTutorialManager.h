#pragma once

#include <vector>

#include "config/Tables.h"
#include "engine/scene/Scene.h"

// Leads a new player through the tutorial's battle: a flight of the camera, talks at their times, and an end
// after a minute.
class BattleTutorialManager : public engine::Behaviour {
 public:
  static constexpr int32_t BeginnerTutorialID = 9999;  // the row that lists its talks
  static constexpr float SHOW_EXIT_BUTTON_TIME = 5, AUTO_QUIT_TIME = 60;

  static engine::Ref<BattleTutorialManager> Instance() {
    if (const auto manager = engine::Single<BattleTutorialManager>()) return manager;
    return &engine::SceneObject::New("BattleTutorialManager").Add<BattleTutorialManager>();
  }

  // From the start, also when it is running.
  void Init();
  void DestroySelf();

  int32_t m_iCurTalkIndex = -1;  // the line that the talk has reached

 private:
  friend void Describe(engine::Class<BattleTutorialManager>& type);

  void OnStep() override;
  void ShowTalkUI(const CF_BeginnerTutorialSection::DataEntry& row);
  void _skipCallback();
  void _continueCallback(int32_t index) { m_iCurTalkIndex = index; }
  void _closeTalk();
  void _playTimeline();
  void ShowExitButton();
  void AutoQuit();

  std::vector<int32_t> TutorialSectionList;
  size_t SectionIndex = 0;
  float cTime = 0;            // since Init
  int32_t ShowSectionID = 0;  // whose talk is open
  float UIShowTime = 0;       // of that talk
  engine::Ref<engine::SceneObject> timeLineGo;
  bool isTimelinePooled = false;  // else it is the scene's own
};
