#pragma once

#include <string>
#include <vector>

#include "engine/models/BakedClipPlayer.h"
#include "engine/timeline/Sequence.h"

// The game's own kinds of events in the timelines of cut scenes and of the card show.

class LC_BeginnerTutorialSection_TalkTimeLine;

// Starts a talk, which goes on at the player's pace whatever the timeline does.
class StroyTalk : public engine::SequenceEvent {
 public:
  StroyTalk();
  ~StroyTalk() override;

  int32_t configID = 0;    // its row among the sections of the beginner tutorials
  int32_t NextIndex = -1;  // the cut scene's timeline that follows it, if any

 private:
  void OnInitialised() override;
  void OnTriggered() override;

  engine::Owned<LC_BeginnerTutorialSection_TalkTimeLine> kSectionLogic;
};
void Describe(engine::Class<StroyTalk>& type);

// Leaves the opening cut scene for the login.
class SceneChanger : public engine::SequenceEvent {
 public:
  std::string loadName;    // the scene to load meanwhile
  std::string unloadName;  // the cut scene

 private:
  void OnTriggered() override;
};
void Describe(engine::Class<SceneChanger>& type);

// Lets baked figures play a clip, in a loop.
class MeshAnimation : public engine::SequenceEvent {
 public:
  using Wrap = engine::BakedClipPlayer::Wrap;

  engine::Ref<engine::SceneObject> gameObject;
  bool bChild = true;  // those below it as well
  int32_t animationIndex = 0;
  Wrap wrapMode = Wrap::Loop;  // for figures that are playing that clip already

 private:
  void OnSequenceStarted() override;
  void OnTriggered() override;

  std::vector<engine::Ref<engine::BakedClipPlayer>> animator;
};
void Describe(engine::Class<MeshAnimation>& type);

// ---- The card show. A screen that isn't open and a function that it lacks are passed over.

// Goes over to the robot's idle loop.
class DrawCardIdle : public engine::SequenceEvent {
  void OnTriggered() override;
};
// A mark that does nothing.
class LoadDrawCard : public engine::SequenceEvent {};
// Opens the page of the hero that was drawn.
class LoadHeroDetailInfo : public engine::SequenceEvent {
  void OnTriggered() override;
};
// Lets the pool's screen draw the card.
class LoadItemInfo : public engine::SequenceEvent {
  void OnTriggered() override;
};
// Lets the card's screen show the result.
class LoadResltUI : public engine::SequenceEvent {
  void OnTriggered() override;
};
// Lets the pool's screen show the card's trail.
class LoadTailGfx : public engine::SequenceEvent {
  void OnTriggered() override;
};

template <class T>
concept CardShowClip =
    std::same_as<T, DrawCardIdle> || std::same_as<T, LoadDrawCard> || std::same_as<T, LoadHeroDetailInfo> ||
    std::same_as<T, LoadItemInfo> || std::same_as<T, LoadResltUI> || std::same_as<T, LoadTailGfx>;
template <CardShowClip T>
void Describe(engine::Class<T>& type) {
  type.template Base<engine::SequenceEvent>();
}
