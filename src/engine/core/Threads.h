#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <thread>

namespace engine {

// A thread of its own for one long piece of work, of raised priority where the system permits it.
// It touches no scene object. The destructor joins it.
class BackgroundThread {
 public:
  explicit BackgroundThread(std::function<void()> work);
  ~BackgroundThread() { Wait(); }
  BackgroundThread(const BackgroundThread&) = delete;
  BackgroundThread& operator=(const BackgroundThread&) = delete;

  // Once true, all that the work wrote can be read.
  bool Finished() const { return finished_.load(std::memory_order_acquire); }
  void Wait();

 private:
  std::atomic<bool> finished_{false};
  std::thread thread_;
};

// One short piece of work on the shared workers. The destructor waits for it, so declare the handle
// after the data that the work uses.
class Job {
 public:
  Job() = default;  // nothing to do: finished
  static Job Schedule(std::function<void()> work);
  ~Job() { Wait(); }
  Job(Job&&) = default;
  Job& operator=(Job&& other);

  // Nobody waits for it any more. Then the work must own what it uses.
  void Detach() { finished_ = nullptr; }
  // Once true, all that the work wrote can be read.
  bool Finished() const { return !finished_ || finished_->load(std::memory_order_acquire); }
  void Wait() const {
    if (finished_) finished_->wait(false, std::memory_order_acquire);
  }

 private:
  std::shared_ptr<std::atomic<bool>> finished_;
};

// Calls `batch` with each number below `count`, on this thread and the shared workers, and returns when all
// calls have. The first error among them is thrown again here.
void RunInParallel(size_t count, const std::function<void(size_t)>& batch);

}  // namespace engine
