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
    std::shared_ptr<std::atomic<bool>> finished;  // null where nobody waits
  };
  std::mutex lock;
  std::deque<Entry> waiting;
  tbb::task_arena workers;

  static Jobs& Instance() {
    static Jobs& jobs = *new Jobs;  // outlives every handle
    return jobs;
  }

  void Add(Entry entry) {
    {
      const std::lock_guard guard(lock);
      waiting.push_back(std::move(entry));
    }
    workers.enqueue([] { Instance().RunNext(); });
  }

  void RunNext() {
    Entry next;
    {
      const std::lock_guard guard(lock);
      next = std::move(waiting.front());
      waiting.pop_front();
    }
    RunGuarded(next.work, "job");
    if (!next.finished) return;
    next.finished->store(true, std::memory_order_release);
    next.finished->notify_all();
    BackgroundWork::End();
  }
};

// Every thread takes the next batch that is left. A worker that comes late finds none, so nobody waits for
// it.
struct ParallelLoop {
  size_t count = 0;
  const std::function<void(size_t)>* batch = nullptr;
  std::atomic<size_t> taken{0};
  std::atomic<size_t> done{0};
  std::atomic_flag hasFailed;
  std::exception_ptr error;

  void Work() {
    for (size_t next = taken++; next < count; next = taken++) {
      try {
        (*batch)(next);
      } catch (const std::exception&) {
        if (!hasFailed.test_and_set()) error = std::current_exception();
      }
      if (++done == count) done.notify_all();
    }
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
  BackgroundWork::Begin();
  Job job;
  job.finished_ = std::make_shared<std::atomic<bool>>(false);
  Jobs::Instance().Add({std::move(work), job.finished_});
  return job;
}

Job& Job::operator=(Job&& other) {
  Wait();
  finished_ = std::move(other.finished_);
  return *this;
}

void RunInParallel(size_t count, const std::function<void(size_t)>& batch) {
  const auto loop = std::make_shared<ParallelLoop>();
  loop->count = count;
  loop->batch = &batch;
  const size_t threads = std::min<size_t>(count, tbb::this_task_arena::max_concurrency());
  for (size_t helper = 1; helper < threads; ++helper)
    Jobs::Instance().Add({[loop] { loop->Work(); }, nullptr});
  loop->Work();
  for (size_t done = loop->done; done < count; done = loop->done) loop->done.wait(done);
  if (loop->error) std::rethrow_exception(std::exchange(loop->error, nullptr));
}

}  // namespace engine
