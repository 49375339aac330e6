#include "engine/core/Threads.h"

#include <sys/resource.h>
#include <unistd.h>

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <exception>
#include <mutex>
#include <string>
#include <thread>
#include <utility>

#include "engine/core/BackgroundWork.h"
#include "engine/core/Log.h"

namespace engine {
namespace {

size_t Processors() {
  static const size_t count = std::max(std::thread::hardware_concurrency(), 1u);  // it reads a file
  return count;
}

void RunGuarded(const std::function<void()>& work, const char* where) {
  try {
    work();
  } catch (const std::exception& error) {
    Log::Write(Log::Kind::Exception, std::string(where) + ": " + error.what());
  }
}

// Threads that sleep while nothing waits. Spinning ones would be quicker to begin, but take the processor
// from the driver's threads.
class Workers {
 public:
  struct Entry {
    std::function<void()> work;
    std::shared_ptr<std::atomic<bool>> finished;  // null where nobody waits
  };

  static Workers& Instance() {
    static Workers& workers = *new Workers;  // outlives every handle
    return workers;
  }

  void Add(const Entry& entry, size_t times = 1) {
    {
      const std::lock_guard guard(lock_);
      waiting_.insert(waiting_.end(), times, entry);
    }
    arrived_.notify_one();
  }

 private:
  Workers() {
    for (size_t i = 0; i < std::max<size_t>(Processors() - 1, 1); ++i)
      std::thread([this] { RunJobs(); }).detach();
  }

  // Each wakes the next where more waits, which spares the one who added the jobs.
  void RunJobs() {
    for (;;) {
      std::unique_lock guard(lock_);
      arrived_.wait(guard, [this] { return !waiting_.empty(); });
      const Entry next = std::move(waiting_.front());
      waiting_.pop_front();
      const bool isMoreWaiting = !waiting_.empty();
      guard.unlock();
      if (isMoreWaiting) arrived_.notify_one();
      Run(next);
    }
  }
  static void Run(const Entry& entry) {
    RunGuarded(entry.work, "job");
    if (!entry.finished) return;
    entry.finished->store(true, std::memory_order_release);
    entry.finished->notify_all();
    BackgroundWork::End();
  }

  std::mutex lock_;
  std::condition_variable arrived_;
  std::deque<Entry> waiting_;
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
  Workers::Instance().Add({std::move(work), job.finished_});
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
  const size_t threads = std::min(count, Processors());
  if (threads > 1) Workers::Instance().Add({[loop] { loop->Work(); }, nullptr}, threads - 1);
  loop->Work();
  for (size_t done = loop->done; done < count; done = loop->done) loop->done.wait(done);
  if (loop->error) std::rethrow_exception(std::exchange(loop->error, nullptr));
}

}  // namespace engine
