/*
 * Checks the lifetime rules of objects and what relies on them. References and events must notice
 * when an object is gone, and events and ordered maps must stay whole when they are changed while
 * being walked.
 */
#include <gtest/gtest.h>

#include "engine/core/Event.h"
#include "engine/core/Object.h"
#include "engine/core/OrderedMap.h"
#include "support/OutlivesEvent.h"

namespace engine {
namespace {

struct Store : Object {
  int value = 7;
  void Take(int by) { value += by; }
  void Drop(int) { value = 0; }
};

TEST(Reference, ReadsNullFromTheMomentItsObjectIsReleased) {
  Owned<Store> store = Make<Store>();
  const Ref<Store> reference = store.get();
  const Ref<Object> base = reference;
  EXPECT_EQ(reference->value, 7);

  Store* raw = store.get();
  store.reset();
  EXPECT_EQ(raw->value, 7) << "the memory stays until the end of the frame";
  EXPECT_FALSE(reference);
  EXPECT_TRUE(base == nullptr);
  EXPECT_THROW(reference->value = 1, NullReference);

  // Once the memory is given back, a new object may use the same place, and the old reference must
  // not take it for its own.
  FreeReleased();
  const Store next;  // takes the slot over
  EXPECT_FALSE(reference);
}

TEST(Event, TellsListenersApartByObjectAndOperation) {
  Store a, b;
  Event<int> event;
  EXPECT_TRUE(event.Add(Bind<&Store::Take>(&a)));
  EXPECT_FALSE(event.Add(Bind<&Store::Take>(&a)));
  EXPECT_TRUE(event.Add(Bind<&Store::Take>(&b)));
  EXPECT_TRUE(event.Add(Bind<&Store::Drop>(&b)));
  EXPECT_TRUE(event.Remove(Bind<&Store::Take>(&b)));
  // Take is bound to a once, as the second Add was refused, so 7 becomes 10. For b only Drop is
  // left, which sets 0.
  event.Raise(3);
  EXPECT_EQ(a.value, 10);
  EXPECT_EQ(b.value, 0);
}

TEST(Event, LosesNobodyWhileItIsRaised) {
  std::string heard;
  Event<> event;
  Event<>::Listener late = OutlivesEvent([&] { heard += "late "; });
  Event<>::Listener third = OutlivesEvent([&] { heard += "third "; });
  // It removes itself, removes a listener whose turn hasn't come, and adds a new one. The removed
  // one is skipped in this very round, while the new one waits for the next.
  Event<>::Listener first = OutlivesEvent([&] {
    heard += "first ";
    event.Remove(first);
    event.Remove(third);
    event.Add(late);
  });
  event.Add(first);
  event.Add(OutlivesEvent([&] { heard += "second "; }));
  event.Add(third);

  event.Raise();
  EXPECT_EQ(heard, "first second ");
  heard.clear();
  event.AddFirst(third);
  event.Raise();
  EXPECT_EQ(heard, "third second late ");
}

TEST(Event, DropsListenersWhoseObjectIsGoneAndPassesErrorsOn) {
  Event<int> event;
  {
    Store gone;
    event.Add(Bind<&Store::Take>(&gone));
    event.Add({&gone, [](int) { FAIL(); }});
  }
  // Raising also clears out listeners whose object is gone, whether they were bound to a method or
  // given as a function with its object.
  event.Raise(1);
  EXPECT_TRUE(event.Empty());
  event.Add([](int) { throw std::runtime_error("no"); });
  EXPECT_THROW(event.Raise(1), std::runtime_error);
  EXPECT_THROW(event.Raise(1), std::runtime_error) << "the list is whole after an error";
}

TEST(OrderedMap, WalksInOrderOfInsertionWhateverIsRemovedMeanwhile) {
  OrderedMap<std::string, int> map{{"c", 1}, {"a", 2}, {"b", 3}};
  // Setting an existing key changes its value but keeps its place, so c is still first.
  map.Set("c", 4);
  std::string order;
  for (const auto& [key, value] : map) {
    order += key + std::to_string(value);
    // The key is copied because removing the entry would take it away while it is in use.
    const std::string current = key;
    map.Remove("a");
    map.Remove(current);
  }
  EXPECT_EQ(order, "c4b3");
  EXPECT_TRUE(map.Empty());

  // The reference must stay valid while the map grows and loses entries. Of the hundred, the 34
  // whose number divides by 3 remain, and with this one that makes 35.
  int& kept = map["kept"];
  for (int i = 0; i < 100; ++i) {
    map.Add("x" + std::to_string(i), i);
    if (i % 3) map.Remove("x" + std::to_string(i));
  }
  kept = 5;
  EXPECT_EQ(map.begin()->second, 5);
  EXPECT_EQ(map.Size(), 35u);
  EXPECT_EQ(*map.Find("x99"), 99);
}

}  // namespace
}  // namespace engine
