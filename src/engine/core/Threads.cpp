#include "engine/core/Threads.h"

#include <sys/resource.h>
#include <tbb/task_arena.h>
#include <unistd.h>

#include <deque>
#include <exception>
#include <mutex>
#include <string>
#include <utility>

#include "engine/core/BackgroundWork.h"
#include "engine/core/Log.h"

namespace engine {
namespace {

void RunGuarded(const std::function<void()>& work, const char* where) {
  try {
    work();
  } catch (const std::exception& error) {
    Log::Write(Log::Kind::Exception, std::string(where) + ": " + error.what());
  }
}

// Jobs wait in a queue of our own: what a job reads is then handed over under a lock that the thread
// sanitizer sees, which it doesn't inside the library.
struct Jobs {
  struct Entry {
    std::function<void()> work;
    std::shared_ptr<std::atomic<bool>> finished;
  };
  std::mutex lock;
  std::deque<Entry> waiting;
  tbb::task_arena workers;

  static Jobs& Instance() {
    static Jobs& jobs = *new Jobs;  // outlives every handle
    return jobs;
  }

  void RunNext() {
    Entry next;
    {
      const std::lock_guard guard(lock);
      next = std::move(waiting.front());
      waiting.pop_front();
    }
    RunGuarded(next.work, "job");
    next.finished->store(true, std::memory_order_release);
    next.finished->notify_all();
    BackgroundWork::End();
  }
};

}  // namespace

BackgroundThread::BackgroundThread(std::function<void()> work) {
  BackgroundWork::Begin();
  thread_ = std::thread([this, work = std::move(work)] {
    constexpr int aboveNormal = -5;
    setpriority(PRIO_PROCESS, static_cast<id_t>(gettid()), aboveNormal);  // of this thread only
    RunGuarded(work, "background thread");
    finished_.store(true, std::memory_order_release);
    BackgroundWork::End();
  });
}

void BackgroundThread::Wait() {
  if (thread_.joinable()) thread_.join();
}

Job Job::Schedule(std::function<void()> work) {
  Jobs& jobs = Jobs::Instance();
  BackgroundWork::Begin();
  Job job;
  job.finished_ = std::make_shared<std::atomic<bool>>(false);
  {
    const std::lock_guard guard(jobs.lock);
    jobs.waiting.push_back({std::move(work), job.finished_});
  }
  jobs.workers.enqueue([] { Jobs::Instance().RunNext(); });
  return job;
}

Job& Job::operator=(Job&& other) {
  Wait();
  finished_ = std::move(other.finished_);
  return *this;
}

}  // namespace engine
