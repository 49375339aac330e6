#pragma once

#include <algorithm>
#include <cstdint>
#include <deque>
#include <functional>
#include <mutex>

namespace engine {

namespace detail {

// Runs [begin, end) ranges that together cover `count` items on the shared workers, and waits for them.
void RunBatches(size_t count, const std::function<void(size_t begin, size_t end)>& batch);
// Where the calling code would stand if all batches ran one after the other; never falls on one thread.
uint64_t SerialPlace();

}  // namespace detail

// First in, first out. The batches of a parallel loop may push at once; their items then lie as if the loop
// had run on one thread, so that a replay repeats. Everything else is for the main thread.
template <class T>
class JobQueue {
 public:
  void Push(T item) {
    const uint64_t place = detail::SerialPlace();
    const std::lock_guard guard(lock_);
    items_.insert(std::ranges::upper_bound(items_, place, {}, &Entry::place), {place, std::move(item)});
  }

  bool Empty() const { return items_.empty(); }
  size_t Size() const { return items_.size(); }
  // Not when it is empty.
  T Pop() {
    T item = std::move(items_.front().item);
    items_.pop_front();
    return item;
  }
  void Clear() { items_.clear(); }

 private:
  struct Entry {
    uint64_t place;
    T item;
  };
  std::mutex lock_;
  std::deque<Entry> items_;
};

}  // namespace engine
