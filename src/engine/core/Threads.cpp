#include "engine/core/Threads.h"

#include <sys/resource.h>
#include <tbb/task_arena.h>
#include <unistd.h>

#include <exception>
#include <string>
#include <utility>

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

}  // namespace

BackgroundThread::BackgroundThread(std::function<void()> work)
    : thread_([this, work = std::move(work)] {
        constexpr int aboveNormal = -5;
        setpriority(PRIO_PROCESS, static_cast<id_t>(gettid()), aboveNormal);  // of this thread only
        RunGuarded(work, "background thread");
        finished_.store(true, std::memory_order_release);
      }) {}

void BackgroundThread::Wait() {
  if (thread_.joinable()) thread_.join();
}

Job Job::Schedule(std::function<void()> work) {
  static tbb::task_arena& workers = *new tbb::task_arena;  // outlives every handle
  Job job;
  job.finished_ = std::make_shared<std::atomic<bool>>();
  job.finished_->store(false, std::memory_order_release);
  workers.enqueue([work = std::move(work), finished = job.finished_] {
    // What was written before Schedule() is seen here anyway; this tells the thread sanitizer so.
    finished->load(std::memory_order_acquire);
    RunGuarded(work, "job");
    finished->store(true, std::memory_order_release);
    finished->notify_all();
  });
  return job;
}

Job& Job::operator=(Job&& other) {
  Wait();
  finished_ = std::move(other.finished_);
  return *this;
}

}  // namespace engine
