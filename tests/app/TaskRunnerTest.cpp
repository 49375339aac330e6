#include <gtest/gtest.h>

#include "app/scenes/QueueManager.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "engine/scene/App.h"

namespace {

using engine::SceneObject;

engine::Task Count(int* count, int end) {
  while (*count < end) {
    ++*count;
    co_await engine::NextFrame();
  }
}

struct TaskRunnerTest : testing::Test {
  engine::App app;
  UT_CoroutineManager& runner = SceneObject::New("runner").Add<UT_CoroutineManager>();
};

TEST_F(TaskRunnerTest, HostsTasksUntilTheyAreStopped) {
  int first = 0, second = 0;
  std::vector<engine::TaskHandle> mine;
  UT_CoroutineManager::Instance()->StartCast(Count(&first, 100), mine);
  UT_CoroutineManager::Instance()->StartCast(Count(&second, 3), mine);
  EXPECT_EQ(first, 1) << "the first step runs at once";
  for (int i = 0; i < 5; ++i) app.Step(0.1f);
  EXPECT_EQ(first, 6);
  for (const engine::TaskHandle& task : mine) runner.StopTask(task);
  runner.StopTask({});
  app.Step(0.1f);
  EXPECT_EQ(first, 6);
  EXPECT_EQ(second, 3);
}

TEST_F(TaskRunnerTest, RunsAListOneAfterTheOther) {
  int first = 0, second = 0;
  runner.m_TaskList.push_back(Count(&first, 2));
  runner.m_TaskList.push_back(Count(&second, 1));
  runner.StartCast(runner.RunTaskList());
  while (first < 2) {
    EXPECT_EQ(second, 0);
    app.Step(0.1f);
  }
  for (int i = 0; i < 5; ++i) app.Step(0.1f);
  EXPECT_EQ(second, 1);
}

TEST(JobQueue, GoesByPriority) {
  QueueManager queue;
  std::string log;
  std::vector<engine::Callback<void()>> done;
  const auto job = [&](const char* label, float priority) {
    auto entry = std::make_shared<QueueVO>();
    entry->LoadFunc = [&log, &done, label](engine::Callback<void()> finish) {
      log += label;
      done.push_back(finish);
    };
    entry->Priority = priority;
    entry->Label = label;
    return entry;
  };
  queue.OnAllDone.Add({&queue, [&] { log += "."; }});
  const auto a = job("a", 5), b = job("b", 3), c = job("c", 1), d = job("d", 2);
  for (const auto& each : {a, b, c, d, a}) queue.Add(each);
  EXPECT_EQ(log, "a");
  EXPECT_EQ(queue.ToString(), "a, c, d, b");
  b->Priority = 0;
  queue.Add(b);
  queue.Cancel(d);
  done[0]();
  done[0]();
  EXPECT_EQ(log, "ab") << "a second call changes nothing";
  queue.SetRunningFlag(false);
  done[1]();
  EXPECT_EQ(log, "ab");
  queue.SetRunningFlag(true);
  done[2]();
  EXPECT_EQ(log, "abc.");
}

}  // namespace
