#include <gtest/gtest.h>

#include <stdexcept>
#include <string>

#include "engine/core/Log.h"
#include "engine/core/Threads.h"
#include "support/WaitUntil.h"

namespace engine {
namespace {

TEST(BackgroundThread, PublishesItsWorkBeforeItsFlag) {
  std::string result;
  std::atomic<bool> goOn{false};
  BackgroundThread thread([&] {
    goOn.wait(false);
    result = "loaded";
  });
  EXPECT_FALSE(thread.Finished());
  goOn = true;
  goOn.notify_all();
  ASSERT_TRUE(WaitUntil([&] { return thread.Finished(); }));
  EXPECT_EQ(result, "loaded");
}

TEST(Job, RunsOnceAndIsWaitedForByItsHandle) {
  std::atomic<int> runs{0};
  Job job;
  EXPECT_TRUE(job.Finished());
  for (int i = 0; i < 100; ++i) job = Job::Schedule([&] { ++runs; });  // waits for the one that it replaces
  job.Wait();
  EXPECT_TRUE(job.Finished());
  EXPECT_EQ(runs, 100);

  std::string result;
  {
    const Job last = Job::Schedule([&] { result = "inflated"; });
  }
  EXPECT_EQ(result, "inflated");
}

TEST(Threads, AnErrorInTheWorkIsLoggedAndEndsOnlyThat) {
  std::atomic<int> errors{0};
  const auto subscription = Log::Subscribe(Log::Delivery::AtOnce, [&](const Log::Entry& entry) {
    errors += entry.kind == Log::Kind::Exception && entry.text.ends_with("broken");
  });
  const auto fail = [] { throw std::runtime_error("broken"); };
  BackgroundThread(fail).Wait();
  Job::Schedule(fail).Wait();
  EXPECT_EQ(errors, 2);
}

}  // namespace
}  // namespace engine
