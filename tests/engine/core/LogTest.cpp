/*
 * Checks that log subscribers can neither set off an endless exchange nor keep each other from
 * hearing an entry.
 */
#include <gtest/gtest.h>

#include "engine/core/Log.h"

namespace engine {
namespace {

TEST(Log, SubscribersThatLogDontAnswerEachOtherForever) {
  for (const auto delivery : {Log::Delivery::AtOnce, Log::Delivery::OnMainThread}) {
    std::string heard;
    const auto answering = [&](const std::string& name) {
      return Log::Subscribe(delivery, [&heard, name](const Log::Entry& entry) {
        heard += name + "(" + entry.text + ") ";
        Log::Info(name);
      });
    };
    const auto a = answering("a"), b = answering("b");
    Log::Info("news");
    for (int frame = 0; frame < 5; ++frame) Log::Deliver();
    // At once, the answers nest: a hears the news and logs, b hears that before the news itself,
    // and a isn't called again while it is still busy. On the main thread the news reaches both
    // first.
    EXPECT_EQ(heard, delivery == Log::Delivery::AtOnce ? "a(news) b(a) b(news) a(b) "
                                                       : "a(news) b(news) b(a) a(b) ");
  }
}

TEST(Log, AFaultySubscriberHarmsNobody) {
  std::string heard;
  const auto faulty = Log::Subscribe(Log::Delivery::AtOnce,
                                     [](const Log::Entry&) { throw std::runtime_error("the disk is full"); });
  const auto other =
      Log::Subscribe(Log::Delivery::AtOnce, [&](const Log::Entry& entry) { heard += entry.text + "; "; });
  Log::Info("news");
  // The error is logged in turn, and so arrives before the entry that caused it.
  EXPECT_EQ(heard, "log subscriber: the disk is full; news; ");
}

}  // namespace
}  // namespace engine
