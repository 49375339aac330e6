/*
 * Checks how a sequence drives the events on its tracks: their order of calls, looping, playing
 * backwards, pausing and stopping, and what becomes of the actors they move. A track below the
 * sequence's object carries the events, and each step advances the app by a quarter of a second.
 * One kind of event writes down its calls in a shared string that is emptied on reading.
 */
#include <gtest/gtest.h>

#include "engine/animation/Classes.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/App.h"
#include "engine/scene/Classes.h"
#include "engine/scene/SceneObject.h"
#include "engine/timeline/ActorEvents.h"
#include "engine/timeline/Classes.h"
#include "engine/timeline/TransformTrack.h"
#include "engine/timeline/TweenEvents.h"

namespace engine {
namespace {

std::string heard;

class Teller : public SequenceEvent {
 public:
  std::string name;

 private:
  void Hear(std::string_view what) { heard += name + std::string(what) + " "; }
  void OnInitialised() override { Hear(":init"); }
  void OnTriggered() override { Hear(":trigger"); }
  // Seconds since the event's start appear as whole hundredths, so 0.25 reads 25.
  void OnUpdated(float seconds) override { Hear(std::to_string(std::lround(seconds * 100))); }
  void OnPaused() override { Hear(":pause"); }
  void OnResumed() override { Hear(":resume"); }
  void OnFinished() override { Hear(":finish"); }
  void OnStopped() override { Hear(":stop"); }
};

struct SequenceTest : testing::Test {
  SequenceTest() {
    RegisterSceneClasses();
    RegisterAnimationClasses();
    RegisterTimelineClasses();
    heard.clear();
  }
  void Step(int frames = 1) {
    while (frames-- > 0) app.Step(0.25f);
  }
  std::string Heard() { return std::exchange(heard, ""); }

  // Members are set up in this order: the app comes before the objects, and the sequence's object
  // before the track below it.
  App app;
  SceneObject& object = SceneObject::New("sequence");
  SceneObject& line = SceneObject::New("track", &object.GetTransform());
  SceneObject& actor = SceneObject::New("actor");
  Sequence& sequence = object.Add<Sequence>();
};

TEST_F(SequenceTest, ShowsAnActorInEachPassOfALoop) {
  line.Add<SequenceTrack>().SetActor(&actor);
  ActivationEvent& event = line.Add<ActivationEvent>();
  event.SetStart(0.25f);
  event.SetLength(0.5f);
  sequence.PlayLooping();
  std::string shown;
  for (int frame = 0; frame < 7; ++frame, Step()) shown += actor.ActiveSelf() ? '#' : '.';
  // The event covers 0.25 to 0.75, where the sequence ends and starts over, so the pattern repeats
  // every three frames. The state is read before each step, so the first mark belongs to time 0.
  EXPECT_EQ(shown, ".##.##.");

  sequence.Play();
  Step(8);
  EXPECT_FALSE(sequence.IsPlaying());
}

TEST_F(SequenceTest, SteersACameraOnlyDuringItsShotAndWhileItHasADriver) {
  actor.GetTransform().SetPosition({4, 5, 6});
  line.Add<SequenceTrack>().SetActor(&actor);
  line.Add<CameraShot>().SetLength(1);
  Transform& camera = SceneObject::New("camera").Add<Camera>().GetTransform();
  sequence.Play();
  Step();
  EXPECT_EQ(camera.Position(), Vector3());

  camera.Owner()->Add<CameraDriver>();
  Step();
  EXPECT_EQ(camera.Position(), Vector3(4, 5, 6));
  // This reaches 1 second, the end of the shot; from then on the camera must keep the place it is
  // given.
  Step(2);
  camera.SetPosition({1, 1, 1});
  Step();
  EXPECT_EQ(camera.Position(), Vector3(1, 1, 1));
}

TEST_F(SequenceTest, TellsItsEventsWhatHappens) {
  Teller& brief = line.Add<Teller>();
  brief.name = "a";
  Teller& lasting = line.Add<Teller>();
  lasting.name = "b";
  lasting.SetStart(0.25f);
  lasting.SetLength(0.5f);

  sequence.Play();
  // An event without a length is triggered, updated and finished in one go, here already inside
  // Play.
  EXPECT_EQ(Heard(), "a:init b:init a:trigger a0 a:finish ");
  Step();
  EXPECT_EQ(Heard(), "b:trigger b0 ");
  sequence.Pause();
  Step();
  EXPECT_FALSE(sequence.IsPlaying());
  sequence.Resume();
  // Only the event under way hears of the pause, and the frame in between moves nothing.
  EXPECT_EQ(Heard(), "b:pause b:resume ");
  Step(3);
  EXPECT_EQ(Heard(), "b25 b50 b:finish ");
  EXPECT_FALSE(sequence.IsPlaying());

  sequence.PlayBackwards();
  EXPECT_FALSE(sequence.IsForward());
  // Backwards begins at the end, 0.75, so the event starts with its full 0.5 seconds; it is not
  // initialised a second time.
  EXPECT_EQ(Heard(), "b:trigger b50 ");
  Step(3);
  EXPECT_EQ(Heard(), "b25 b0 b:finish a:trigger a0 a:finish ");

  sequence.Play();
  Step();
  Heard();
  object.SetActive(false);
  // An event that is cut short hears stop instead of finish.
  EXPECT_EQ(Heard(), "b:stop ");
  EXPECT_FALSE(sequence.IsPlaying());
}

TEST_F(SequenceTest, MovesItsActorAndPutsItBack) {
  TransformTrack& track = line.Add<TransformTrack>();
  track.SetActor(&actor);
  TweenEvent& move = line.Add<TweenEvent>();
  move.property = "LocalPosition.x";
  move.from = 2;
  move.to = 4;
  move.SetLength(0.5f);
  const auto place = [&] { return actor.GetTransform().LocalPosition().x; };

  actor.GetTransform().SetLocalPosition({1, 0, 0});
  sequence.Play();
  EXPECT_EQ(place(), 2) << "at once";
  Step();
  EXPECT_EQ(place(), 3);
  sequence.Stop();
  // Stop returns the actor to where it stood before Play; running to the end, as below, does not.
  EXPECT_EQ(place(), 1);
  sequence.Play();
  Step(5);
  EXPECT_EQ(place(), 4) << "at the end it stays";

  // After this the next Play takes 4 as the place to return to, not the earlier 1.
  sequence.ClearSnapshots();
  sequence.Play();
  sequence.Stop();
  EXPECT_EQ(place(), 4);
}

TEST_F(SequenceTest, AnEventMayStopOrRestartItsSequence) {
  class Again : public SequenceEvent {
    void OnTriggered() override {
      heard += "again ";
      // Calls back into the sequence while it is still going through its events: two restarts,
      // then a stop.
      if (++count < 3)
        GetSequence()->Play();
      else
        GetSequence()->Stop();
    }
    int count = 0;
  };
  line.Add<Again>().SetStart(0.25f);
  Teller& later = line.Add<Teller>();
  later.SetStart(0.25f);
  sequence.Play();
  Step(6);
  // The Teller starts at the same time but comes later in the track, so it is initialised and
  // never triggered: each restart or stop cuts the pass short before its turn.
  EXPECT_EQ(Heard(), ":init again again again ");
  EXPECT_FALSE(sequence.IsPlaying());
}

}  // namespace
}  // namespace engine
