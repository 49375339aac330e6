#include "engine/graphics/FrameMeshes.h"

#include <vector>

#include "engine/core/Clock.h"

namespace engine {
namespace {

struct Run {
  MeshLook look;
  size_t first, count;  // among the places
};

struct Queue {
  int frame = 0;
  std::vector<Run> runs;
  std::vector<Matrix4> places;
};

// Drops what an earlier frame left, because it drew nothing or was asked too late.
Queue& OfThisFrame() {
  static Queue queue;
  if (std::exchange(queue.frame, Clock::Frame()) != Clock::Frame()) FrameMeshes::Clear();
  return queue;
}

}  // namespace

void FrameMeshes::Draw(const MeshLook& look, std::span<const Matrix4> toWorld) {
  Queue& queue = OfThisFrame();
  queue.runs.push_back({look, queue.places.size(), toWorld.size()});
  queue.places.insert(queue.places.end(), toWorld.begin(), toWorld.end());
}

void FrameMeshes::ForEach(const std::function<void(const MeshLook&, std::span<const Matrix4>)>& visit) {
  const Queue& queue = OfThisFrame();
  for (const Run& run : queue.runs) visit(run.look, std::span(queue.places).subspan(run.first, run.count));
}

void FrameMeshes::Clear() {
  Queue& queue = OfThisFrame();
  queue.runs.clear();
  queue.places.clear();
}

}  // namespace engine
