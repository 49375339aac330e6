#include <gmock/gmock.h>

#include <numeric>

#include "engine/ecs/EntityWorld.h"
#include "engine/scene/App.h"

namespace engine {
namespace {

using testing::ElementsAre;

struct Number {
  int value = 0;
};
struct Twice {
  int value = 0;
};
struct Marked {};

std::string heard;

struct EntitiesTest : testing::Test {
  EntitiesTest() { heard.clear(); }

  Entity Numbered(int value) {
    const Entity entity = store.Create(Archetype::Of<Number, Twice>());
    store.Set(entity, Number{value});
    return entity;
  }

  App app;
  Owned<EntityWorld> world = Make<EntityWorld>();
  EntityStore& store = world->Entities();
};

TEST_F(EntitiesTest, AStaleEntityNeverReachesTheOneInItsPlace) {
  const Entity first = Numbered(7);
  store.Add<Marked>(first);
  store.Destroy(first);
  const Entity second = store.Create(Archetype::Of<Number>());

  ASSERT_EQ(second.index, first.index);
  EXPECT_EQ(store.Get<Number>(second).value, 0);
  EXPECT_FALSE(store.Has<Marked>(second));
  EXPECT_FALSE(store.Find<Number>(first));
  EXPECT_FALSE(store.Exists(Entity{}));
  EXPECT_THROW(store.Get<Number>(first), MissingRecord);
  EXPECT_THROW(store.Add<Marked>(first), MissingRecord);
  store.Destroy(first);
  EXPECT_EQ(store.Count(), 1u);
}

TEST_F(EntitiesTest, RecordsStayWhereTheyAreAndSelectionsKeepTheOrderOfCreation) {
  const Entity gone = Numbered(1), kept = Numbered(2);
  const Number* record = store.Find<Number>(kept);
  for (int i = 0; i < 5000; ++i) store.Create(Archetype::Of<Number>());
  store.Destroy(gone);
  const Entity latest = Numbered(3);  // takes the lowest index

  EXPECT_EQ(store.Find<Number>(kept), record);
  EXPECT_THAT(store.Select(KindsOf<Number, Twice>()), ElementsAre(kept, latest));
  store.Remove<Twice>(kept);
  EXPECT_THAT(store.Select(KindsOf<Twice>()), ElementsAre(latest));
  store.DestroyAll();
  EXPECT_EQ(store.Count(), 0u);
}

class Reaper : public EntitySystem {
  void OnStarted() override { heard += "started "; }
  void OnStopped() override { heard += "stopped "; }
  void OnStep() override {
    marked_.ForEach([this](Entity entity, const Number& number) {
      DestroyLater(entity);
      heard += std::to_string(number.value) + (Entities().Exists(entity) ? " " : " too early ");
    });
  }
  Selection<Marked, const Number> marked_{this};
};

TEST_F(EntitiesTest, ASystemRunsWhileItHasEntitiesAndDefersItsCommands) {
  world->Add<Reaper>();
  const Entity a = Numbered(1), b = Numbered(2);
  app.Step(0.1f);
  store.Add<Marked>(b);
  app.Step(0.1f);
  EXPECT_FALSE(store.Exists(b));
  app.Step(0.1f);
  store.Add<Marked>(a);
  app.Step(0.1f);
  EXPECT_EQ(heard, "started 2 stopped started 1 ");
}

template <char name>
class Named : public EntitySystem {
  void OnStep() override { heard += name; }
};

TEST_F(EntitiesTest, SystemsStepInTheOrderInWhichTheyWereAdded) {
  world->Add<Named<'a'>>();
  world->Add<Named<'b'>>().SetEnabled(false);
  world->Add<Named<'c'>>();
  app.Step(0.1f);
  EXPECT_EQ(heard, "ac");
}

class Doubler : public EntitySystem {
 public:
  JobQueue<int> queue;
  int failsAt = -1;

 private:
  void OnStep() override {
    queue.Push(-1);
    numbers_.InParallel([this](Entity, const Number& number, Twice& twice) {
      if (number.value == failsAt) throw std::runtime_error("a bad number");
      twice.value = 2 * number.value;
      queue.Push(number.value);
    });
    queue.Push(static_cast<int>(numbers_.Size()));
  }
  Selection<const Number, Twice> numbers_{this};
};

TEST_F(EntitiesTest, AJobFillsItsQueueAsIfItHadRunOnOneThread) {
  constexpr int count = 6000;
  Doubler& doubler = world->Add<Doubler>();
  Entity last;
  for (int i = 0; i < count; ++i) last = Numbered(i);
  std::vector<int> expected(count + 2);
  std::iota(expected.begin(), expected.end(), -1);

  for (int frame = 0; frame < 3; ++frame) {
    app.Step(0.1f);
    std::vector<int> queued;
    while (!doubler.queue.Empty()) queued.push_back(doubler.queue.Pop());
    ASSERT_EQ(queued, expected);
  }
  EXPECT_EQ(store.Get<Twice>(last).value, 2 * (count - 1));
}

TEST_F(EntitiesTest, AnErrorInAJobEndsOnlyTheStepOfItsSystem) {
  world->Add<Doubler>().failsAt = 5000;
  world->Add<Named<'n'>>();
  for (int i = 0; i < 6000; ++i) Numbered(i);
  app.Step(0.1f);
  EXPECT_EQ(heard, "n");
}

}  // namespace
}  // namespace engine
