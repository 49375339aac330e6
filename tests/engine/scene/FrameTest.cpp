/*
 * Checks the order of events within a frame and the lifetime of objects, components, timed calls
 * and tasks. Hooks and tasks append words to one shared string; a test steps the app by chosen
 * seconds and then takes the string, which empties it, so each expectation covers only what
 * happened since the last one. The tests also change the tree from inside its own hooks, where the
 * order of calls matters most.
 */
#include <gtest/gtest.h>

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/App.h"
#include "engine/scene/Classes.h"
#include "engine/scene/Scene.h"
#include "support/OutlivesEvent.h"

namespace engine {
namespace {

std::string heard;
void Hear(const std::string& what) {
  heard += what + " ";
}
std::string Heard() {
  return std::exchange(heard, "");
}

class Teller : public Behaviour {
 public:
  std::string name = "a";

  Task Count() {
    Hear(name + ":task1");
    co_await NextFrame();
    Hear(name + ":task2");
    co_await EndOfFrame();
    Hear(name + ":task3");
  }

 private:
  void OnCreated() override { Hear(name + ":created"); }
  void OnEnabled() override { Hear(name + ":enabled"); }
  void OnStarted() override { Hear(name + ":started"); }
  void OnStep() override { Hear(name + ":step"); }
  void OnLateStep() override { Hear(name + ":late"); }
  void OnFixedStep() override { Hear(name + ":fixed"); }
  void OnDisabled() override { Hear(name + ":disabled"); }
  void OnDestroyed() override {
    // The question mark shows that a search no longer finds this component while it is being
    // destroyed, as happens in an inactive tree.
    Hear(name + ":destroyed" + (Scenes::FindFirst<Teller>() == this ? "" : "?"));
  }
};

struct Frame : testing::Test {
  // The app of the test before ended after its last check, and hooks called then may have left
  // words behind.
  Frame() { Heard(); }
  App app;
};

TEST_F(Frame, DoesEverythingInItsOrder) {
  using P = App::Phase;
  for (const auto& [phase, name] : {std::pair(P::Input, "input"),
                                    {P::Tweens, "tweens"},
                                    {P::Entities, "entities"},
                                    {P::Layout, "layout"},
                                    {P::Draw, "draw"}})
    app.At(phase).Add(OutlivesEvent([name = name] { Hear(name); }));

  SceneObject& object = SceneObject::New("object");
  Teller& teller = object.Add<Teller>();
  EXPECT_EQ(Heard(), "a:created a:enabled ");
  teller.RunTask(teller.Count());
  EXPECT_EQ(Heard(), "a:task1 ");

  app.Step(0.02f);
  // OnStarted waits for the first frame and comes right before the first step. A task waiting for
  // the next frame resumes between the entities and the late step; one waiting for the end of the
  // frame resumes after drawing.
  EXPECT_EQ(Heard(), "input tweens a:started a:step entities a:task2 a:late layout draw a:task3 ");
  Destroy(&object);
  // Asking twice must not run the hooks twice. The object still takes part in the next frame up to
  // its late step and goes before layout.
  Destroy(&object);
  app.Step(0.02f);
  EXPECT_EQ(Heard(), "input a:fixed tweens a:step entities a:late a:disabled a:destroyed layout draw ");
  EXPECT_FALSE(Scenes::FindObject("object"));
}

TEST_F(Frame, StepsByPriorityThenCreationAndLetsNewcomersWait) {
  struct Spawner : Behaviour {
    void OnStep() override {
      Hear("spawn");
      // OnCreated and OnEnabled run inside Add, before the name is assigned, so they report "a"
      // and only the later hooks report "new".
      SceneObject::New("new").Add<Teller>().name = "new";
      // Ends the spawner after one step, or every frame would add another Teller.
      Destroy(this);
    }
  };
  SceneObject& object = SceneObject::New("object");
  object.Add<Spawner>();
  object.Add<Teller>().name = "b";
  Teller& first = object.Add<Teller>();
  // Lower numbers step first, so the component added last overtakes the other two; those keep
  // their order of creation.
  first.SetPriority(-1);
  Heard();
  app.Step(0.01f);
  // All starts come before the first step. The newcomer wakes in the middle of the frame but is
  // neither started nor stepped until the next one.
  EXPECT_EQ(Heard(), "a:started b:started a:step spawn a:created a:enabled b:step a:late b:late ");
  app.Step(0.001f);
  EXPECT_EQ(Heard(), "new:started a:step b:step new:step a:late b:late new:late ");
}

TEST_F(Frame, FollowsTheActiveFlagsOfTheWholeTree) {
  SceneObject& parent = SceneObject::New("parent");
  // Switched off before the child exists, so that even OnCreated has to wait until the tree is
  // first active.
  parent.SetActive(false);
  SceneObject& child = SceneObject::New("child", &parent.GetTransform());
  Teller& teller = child.Add<Teller>();
  EXPECT_EQ(Heard(), "") << "nothing wakes below an inactive object";
  // On an inactive object the task is refused: not even its first line runs, and the handle
  // reports that it has ended.
  EXPECT_FALSE(teller.RunTask(teller.Count()).IsRunning());
  EXPECT_EQ(Heard(), "");

  parent.SetActive(true);
  // Repeating the same state must not call the hooks again.
  parent.SetActive(true);
  EXPECT_EQ(Heard(), "a:created a:enabled ");
  const TaskHandle task = teller.RunTask(teller.Count());
  teller.SetEnabled(false);
  EXPECT_TRUE(task.IsRunning()) << "a disabled component's tasks go on";
  // Switching off an ancestor ends the task, although the child's own flag stays on. The component
  // was disabled already, so it hears nothing new.
  parent.SetActive(false);
  EXPECT_FALSE(task.IsRunning());
  EXPECT_TRUE(child.ActiveSelf());
  EXPECT_EQ(Heard(), "a:task1 a:disabled ");
  DestroyNow(&parent);
  // It had been disabled before, so only OnDestroyed follows, with the mark for "not found by a
  // search".
  EXPECT_EQ(Heard(), "a:destroyed? ");
}

// The whole tree must count as active before the first hook runs, so that a parent's OnCreated can
// already find components below it whose own OnCreated is still to come.
TEST_F(Frame, FindsEverythingOfATreeThatIsWaking) {
  struct Screen : Behaviour {
    void OnCreated() override {
      // The priority changes while the component is only just waking; a second entry in the list
      // of steps would show as a second "step" below.
      SetPriority(-1);  // steps once a frame all the same
      Hear(GetTransform().ChildAt(0)->Owner()->ActiveInHierarchy() ? "active" : "inactive");
      Hear(Owner()->GetBelow<Teller>() ? "found" : "missing");
    }
    void OnStep() override { Hear("step"); }
  };
  SceneObject& screen = SceneObject::New("screen");
  screen.SetActive(false);
  screen.Add<Screen>();
  SceneObject::New("title", &screen.GetTransform()).Add<Teller>();
  screen.SetActive(true);
  EXPECT_EQ(Heard(), "active found a:created a:enabled ");
  app.Step(0.01f);
  EXPECT_EQ(Heard(), "a:started step a:step a:late ");
}

TEST_F(Frame, SurvivesErrorsAndObjectsThatEndThemselves) {
  struct Faulty : Behaviour {
    void OnCreated() override { throw std::runtime_error("created"); }
    void OnStep() override { throw std::runtime_error("step"); }
  };
  struct Mayfly : Behaviour {
    // Destroys the object while Add is still busy with it, so the caller must not touch what Add
    // returns.
    void OnEnabled() override { DestroyNow(Owner()); }
    // Adds a child to a dying object; the frame below shows that its Teller does not live on.
    void OnDestroyed() override { SceneObject::New("child", &GetTransform()).Add<Teller>(); }
  };
  std::vector<std::string> errors;
  const auto subscription =
      Log::Subscribe(Log::Delivery::AtOnce, [&](const Log::Entry& entry) { errors.push_back(entry.text); });
  SceneObject& object = SceneObject::New("object");
  object.Add<Faulty>();
  object.Add<Teller>();
  // A Ref turns empty when its object ends, where a plain reference would dangle.
  const Ref<SceneObject> mayfly = &SceneObject::New("mayfly");
  mayfly->Add<Mayfly>();
  EXPECT_FALSE(mayfly);
  Heard();
  app.Step(0.01f);
  EXPECT_EQ(Heard(), "a:started a:step a:late ");
  // Each throwing hook costs one log entry; the component stays in the frame, and its neighbour
  // runs undisturbed.
  EXPECT_EQ(errors, (std::vector<std::string>{"object on object: created", "object on object: step"}));
}

TEST_F(Frame, HooksMaySwitchTheirObjectOnAgainAndRemoveItsComponents) {
  struct Stubborn : Behaviour {
    // Undoes the switching off from inside the call that does it, so the object must end up
    // active, with its components still stepping.
    void OnDisabled() override { Owner()->SetActive(true); }
    void OnStep() override { Hear("step"); }
    // Asks for its own destruction while that is under way; the nested request must change
    // nothing.
    void OnDestroyed() override { DestroyNow(this); }
  };
  SceneObject& object = SceneObject::New("object");
  Stubborn& stubborn = object.Add<Stubborn>();
  object.SetActive(false);
  object.Add<Teller>();
  Heard();
  app.Step(0.01f);
  stubborn.SetPriority(1);  // it still knows that it takes part
  app.Step(0.001f);
  // The first frame steps in order of creation. With priority 1 the stubborn one then moves behind
  // the Teller, which works only if its place in the list of steps survived the switching.
  EXPECT_EQ(Heard(), "a:started step a:step a:late a:step step a:late ");
  DestroyNow(&object);
  EXPECT_EQ(Heard(), "a:disabled a:destroyed ");
}

TEST_F(Frame, NothingEscapesItsDestruction) {
  struct Fugitive : Behaviour {
    // Tries to leave the dying tree by becoming a root; it must be destroyed all the same.
    void OnDisabled() override { GetTransform().SetParent(nullptr); }
    void OnDestroyed() override { SceneObject::New("child", &GetTransform()).Add<Teller>(); }
  };
  SceneObject& parent = SceneObject::New("parent");
  const Ref<Fugitive> fugitive = &SceneObject::New("fugitive", &parent.GetTransform()).Add<Fugitive>();
  DestroyNow(&parent);
  EXPECT_FALSE(fugitive);
  EXPECT_FALSE(Scenes::FindFirst<Teller>());
  // The Teller added during the destruction still gets the full set of hooks, in pairs, before it
  // goes.
  EXPECT_EQ(Heard(), "a:created a:enabled a:disabled a:destroyed ");
}

// ---------------------------------------------------------------- timed calls

class Bell : public Behaviour {
 public:
  void Ring() { Hear("ring"); }
  void Knock() {
    Hear("knock");
    // Cancels the repeating call from within another timed call that falls due in the same frame.
    CancelCalls("Ring");
  }
};
// CallLater takes a method by its name, so the names given here must match the texts used in the
// test.
void Describe(Class<Bell>& type) {
  type.Base<Behaviour>().Method<&Bell::Ring>("Ring").Method<&Bell::Knock>("Knock");
}

TEST_F(Frame, CallsByNameInGameTime) {
  RegisterSceneClasses();
  Register<Bell>("Bell");
  SceneObject& door = SceneObject::New("door");
  Bell& bell = door.Add<Bell>();
  // First after 1 second, then every 0.5 seconds; without the last argument, as below, the call
  // comes once.
  bell.CallLater("Ring", 1, 0.5f);
  bell.CallLater("Knock", 2);
  // Timed calls go on although the object is inactive.
  door.SetActive(false);
  std::string rings;
  for (int i = 0; i < 10; ++i) {
    app.Step(0.25f);
    rings += Heard() + "|";
  }
  // Each bar ends a frame of 0.25 seconds: the fourth reaches 1, the sixth 1.5 and the eighth 2
  // seconds, where Knock ends the ringing.
  EXPECT_EQ(rings, "|||ring ||ring ||ring knock |||") << "at 1, 1.5 and 2 seconds";
  EXPECT_FALSE(bell.IsCallPending());
  bell.CallLater("Ring", 0.1f);
  EXPECT_TRUE(bell.IsCallPending("Ring"));
  Clock::SetScale(0);
  app.Step(1);
  EXPECT_EQ(Heard(), "");
  // The pending call must go with its object, or it would fire once time runs again.
  DestroyNow(&door);
  Clock::SetScale(1);
  app.Step(1);
  EXPECT_EQ(Heard(), "");
  EXPECT_THROW(Clock::SetScale(1e30f), ValueError) << "a frame would never end";
}

// ---------------------------------------------------------------- tasks

class Worker : public Behaviour {
 public:
  Task Wait(float seconds, std::string name) {
    co_await Seconds(seconds);
    Hear(name);
  }
  Task Nested() {
    Task inner = Wait(0.1f, "inner");
    co_await inner;
    Hear("outer" + std::to_string(Clock::Frame()));
    // Waiting for a task that has already ended must not hang; it costs one frame.
    co_await inner;  // ended before
    Hear("again" + std::to_string(Clock::Frame()));
  }
  Task Poll() {
    co_await Until([this] { return ready; });
    Hear("ready");
    // The error ends this task alone; the nested one, still running, carries on in the next frame.
    throw std::runtime_error("oops");
  }
  Task Restart(int left) {
    co_await NextFrame();
    if (left > 0)
      RunTask(Restart(left - 1));
    else
      Hear("restarted");
  }
  bool ready = false;
};

TEST_F(Frame, TasksWaitForTimeEachOtherAndConditions) {
  Worker& worker = SceneObject::New("worker").Add<Worker>();
  const TaskHandle nested = worker.RunTask(worker.Nested());
  worker.RunTask(worker.Poll());
  app.Step(0.05f);
  EXPECT_EQ(Heard(), "");
  app.Step(0.05f);
  EXPECT_EQ(Heard(), "inner ");
  worker.ready = true;
  app.Step(0.05f);
  // The inner wait ended in frame 2, at 0.1 seconds; the task waiting for it resumes a frame
  // later, in 3, and the second wait takes it to 4.
  EXPECT_EQ(Heard(), "outer3 ready ");
  app.Step(0.05f);
  EXPECT_EQ(Heard(), "again4 ");
  EXPECT_FALSE(nested.IsRunning());

  Clock::SetScale(0);
  worker.RunTask(worker.Wait(0.01f, "held"));
  app.Step(1);
  EXPECT_EQ(Heard(), "") << "game time stands still";
  Clock::SetScale(1);
  app.Step(1);
  EXPECT_EQ(Heard(), "held ");

  worker.RunTask(worker.Restart(500));
  // Counting from 500 down to 0 gives 501 tasks in a row, each waiting one frame.
  for (int i = 0; i < 501; ++i) app.Step(0.001f);
  EXPECT_EQ(Heard(), "restarted ");
}

TEST_F(Frame, TasksEndWithTheirHostAndTheirOwnObject) {
  Worker& host = SceneObject::New("host").Add<Worker>();
  Worker& owner = SceneObject::New("owner").Add<Worker>();
  const TaskHandle ofHost = host.RunTask(host.Nested());
  // The task runs on the host but is a method of the other component, so it depends on both;
  // resuming it after the owner is gone would use a dead object.
  const TaskHandle ofOwner = host.RunTask(owner.Wait(0.01f, "owner"));
  DestroyNow(owner.Owner());
  app.Step(0.05f);
  EXPECT_FALSE(ofOwner.IsRunning());
  EXPECT_TRUE(ofHost.IsRunning());
  host.EndTask(ofHost);
  // Ending a task twice, or through an empty handle, has no effect.
  host.EndTask(ofHost);
  host.EndTask({});
  app.Step(1);
  EXPECT_EQ(Heard(), "") << "a nested task ends with the one that waits for it";
}

}  // namespace
}  // namespace engine
