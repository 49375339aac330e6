/*
 * Checks when shared objects end: with the game or with the app, the newest first, and together
 * with their running tasks.
 */
#include <gmock/gmock.h>

#include <optional>

#include "engine/core/Singletons.h"
#include "engine/core/Task.h"
#include "engine/scene/App.h"

namespace {

using engine::PerApp;
using engine::PerGame;
using engine::Singletons;
using testing::ElementsAre;

// The letter makes each manager a type of its own, hence a separate singleton with a recognisable
// entry in the list.
template <char name>
struct Manager {
  ~Manager() { ended->push_back(name); }
  std::vector<char>* ended = nullptr;
};

struct Waiter : engine::Object {
  // The task holds a copy of the pointer and never ends by itself, so the count falls back to 1
  // only when the task is destroyed.
  engine::Task Hold(std::shared_ptr<int> held) {
    while (held) co_await engine::NextFrame();
  }
};

TEST(Singletons, EndWithTheGameOrTheAppTheNewestFirst) {
  std::vector<char> ended;
  std::optional<engine::App> app(std::in_place);
  PerGame<Manager<'a'>>()->ended = &ended;
  PerApp<Manager<'b'>>()->ended = &ended;
  PerGame<Manager<'c'>>()->ended = &ended;
  const engine::Ref<Waiter> waiter = PerGame<Waiter>();

  Singletons::EndGame();
  EXPECT_THAT(ended, ElementsAre('c', 'a'));
  EXPECT_FALSE(waiter);
  EXPECT_EQ(PerApp<Manager<'b'>>()->ended, &ended);
  // The null pointer proves that this is a fresh object; the exchange also gives it the list its
  // destructor needs.
  EXPECT_EQ(std::exchange(PerGame<Manager<'a'>>()->ended, &ended), nullptr) << "a new one";

  app.reset();
  EXPECT_THAT(ended, ElementsAre('c', 'a', 'a', 'b'));
}

TEST(Singletons, NoTaskOutlivesTheApp) {
  const auto held = std::make_shared<int>();
  {
    const engine::App app;
    Waiter* waiter = PerApp<Waiter>();
    engine::Tasks::Start(waiter, waiter->Hold(held));
    EXPECT_EQ(held.use_count(), 2);
  }
  EXPECT_EQ(held.use_count(), 1);
}

}  // namespace
