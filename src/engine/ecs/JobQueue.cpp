#include "engine/ecs/JobQueue.h"

#include "engine/core/Threads.h"

namespace engine::detail {
namespace {

constexpr size_t batchSize = 2048;  // smaller ones cost more to hand out than to run

thread_local uint64_t place = 0;

// The main thread runs batches, too, and afterwards stands behind all of them.
struct PlaceAfterwards {
  uint64_t afterwards;
  ~PlaceAfterwards() { place = afterwards; }
};

}  // namespace

uint64_t SerialPlace() {
  return place;
}

void RunBatches(size_t count, const std::function<void(size_t, size_t)>& batch) {
  if (count <= batchSize) return batch(0, count);
  const size_t batches = (count + batchSize - 1) / batchSize;
  const uint64_t first = place + 1;
  const PlaceAfterwards restore{first + batches};
  RunInParallel(batches, [&](size_t number) {
    place = first + number;
    batch(number * batchSize, std::min(count, (number + 1) * batchSize));
  });
}

}  // namespace engine::detail
