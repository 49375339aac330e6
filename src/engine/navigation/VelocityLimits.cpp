#include "engine/navigation/VelocityLimits.h"

#include <optional>

#include "engine/navigation/Plane.h"

namespace engine {
namespace {

struct Problem {
  Vector2 preferred;
  float maxSpeed;
  std::span<const VelocityLimit> limits;
  size_t firmCount;

  float Offset(size_t limit, float slack) const {
    return limits[limit].offset - (limit < firmCount ? 0 : slack);
  }

  // The best velocity on the border of one limit that keeps the limits before it.
  std::optional<Vector2> SolveOnBorder(size_t limit, float slack) const {
    const float offset = Offset(limit, slack);
    if (offset > maxSpeed) return std::nullopt;
    const Vector2 foot = limits[limit].normal * offset;
    const Vector2 along = Perpendicular(limits[limit].normal);
    float high = std::sqrt(std::max(0.0f, maxSpeed * maxSpeed - offset * offset));
    float low = -high;
    for (size_t earlier = 0; earlier < limit; ++earlier) {
      const float gain = Dot(along, limits[earlier].normal);
      const float lack = Offset(earlier, slack) - Dot(foot, limits[earlier].normal);
      if (gain > parallel)
        low = std::max(low, lack / gain);
      else if (gain < -parallel)
        high = std::min(high, lack / gain);
      else if (lack > parallel)
        return std::nullopt;
      if (low > high) return std::nullopt;
    }
    return foot + along * std::clamp(Dot(preferred, along), low, high);
  }

  // Takes the limits one by one: when the best velocity so far breaks one, the new best lies on its border.
  std::optional<Vector2> Solve(float slack) const {
    std::optional<Vector2> best = preferred;
    for (size_t limit = 0; best && limit < limits.size(); ++limit)
      if (Dot(*best, limits[limit].normal) < Offset(limit, slack)) best = SolveOnBorder(limit, slack);
    return best;
  }

  static constexpr float parallel = 1e-5f;
};

}  // namespace

Vector2 NearestAllowedVelocity(Vector2 preferred, float maxSpeed, std::span<const VelocityLimit> limits,
                               size_t firmCount) {
  if (const float speed = preferred.Length(); speed > maxSpeed) preferred = preferred * (maxSpeed / speed);
  const Problem problem{preferred, maxSpeed, limits, firmCount};
  if (const std::optional<Vector2> velocity = problem.Solve(0)) return *velocity;

  // Halves the range between a slack that is too small and one that allows standing still.
  float tooSmall = 0, enough = 0;
  for (const VelocityLimit& limit : limits.subspan(firmCount)) enough = std::max(enough, limit.offset);
  Vector2 best;
  for (int halving = 0; halving < 10; ++halving) {
    const float slack = (tooSmall + enough) / 2;
    const std::optional<Vector2> velocity = problem.Solve(slack);
    (velocity ? enough : tooSmall) = slack;
    best = velocity.value_or(best);
  }
  return best;
}

}  // namespace engine
