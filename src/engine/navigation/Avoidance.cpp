#include "engine/navigation/Avoidance.h"

#include <nanoflann.hpp>

#include "engine/navigation/Plane.h"

namespace engine {
namespace {

constexpr float longestStep = 0.2f;  // in longer ones agents come to overlap
constexpr int maxSplits = 16;
constexpr size_t leafSize = 32;  // of the search tree, which is built anew for every step
constexpr float touching = 1e-4f;

bool IsFinite(Vector2 vector) {
  return std::isfinite(vector.x) && std::isfinite(vector.y);
}

// From a point outside a circle along its rim; `side` is 1 for the left and -1 for the right. Has length 1.
Vector2 Tangent(Vector2 toCenter, float radius, float side) {
  const float distance = std::max(toCenter.Length(), touching);
  const float sine = std::min(radius / distance, 1.0f);
  return Turned(toCenter / distance, side * sine, std::sqrt(1 - sine * sine));
}

template <class F>
void ForEachEdge(const std::vector<Vector2>& corners, F function) {
  for (size_t corner = 0; corner < corners.size(); ++corner)
    function(corners[corner], corners[(corner + 1) % corners.size()]);
}

}  // namespace

// Finds the nearest agents among those that take room.
class Avoidance::Neighbors {
 public:
  explicit Neighbors(const std::vector<Agent>& agents) : points_(agents), tree_(2, points_, {leafSize}) {}

  const std::vector<uint32_t>& Of(size_t number, const Agent& agent) {
    const size_t wanted = static_cast<size_t>(std::max(0, agent.settings.maxNeighbors)) + 1;  // with itself
    found_.resize(wanted);
    squaredDistances_.resize(wanted);
    const float place[] = {agent.position.x, agent.position.y};
    const size_t count = tree_.knnSearch(place, wanted, found_.data(), squaredDistances_.data());
    const float reach = agent.settings.neighborDistance;
    size_t kept = 0;
    for (size_t at = 0; at < count && squaredDistances_[at] <= reach * reach; ++at)
      if (const uint32_t other = points_.numbers[found_[at]]; other != number) found_[kept++] = other;
    found_.resize(kept);
    return found_;
  }

 private:
  // The names are those that the library asks for.
  struct Points {
    explicit Points(const std::vector<Agent>& agents) {
      for (uint32_t number = 0; number < agents.size(); ++number) {
        if (agents[number].settings.radius == 0) continue;
        numbers.push_back(number);
        places.push_back(agents[number].position);
      }
    }
    size_t kdtree_get_point_count() const { return places.size(); }
    float kdtree_get_pt(size_t at, size_t axis) const { return axis == 0 ? places[at].x : places[at].y; }
    template <class Box>
    bool kdtree_get_bbox(Box&) const {
      return false;
    }

    std::vector<uint32_t> numbers;
    std::vector<Vector2> places;
  };

  Points points_;
  nanoflann::KDTreeSingleIndexAdaptor<nanoflann::L2_Simple_Adaptor<float, Points>, Points, 2> tree_;
  std::vector<uint32_t> found_;
  std::vector<float> squaredDistances_;
};

int Avoidance::AddAgent(Vector2 position) {
  if (!IsFinite(position)) return -1;
  agents_.push_back({.settings = defaults_, .position = position});
  return AgentCount() - 1;
}

void Avoidance::SetPosition(int agent, Vector2 position) {
  if (IsFinite(position)) agents_.at(agent).position = position;
}

void Avoidance::SetPreferredVelocity(int agent, Vector2 velocity) {
  agents_.at(agent).preferred = IsFinite(velocity) ? velocity : Vector2();
}

int Avoidance::AddObstacle(std::vector<Vector2> corners) {
  if (corners.size() < 2 || !std::ranges::all_of(corners, IsFinite)) return -1;
  obstacles_.push_back(std::move(corners));
  return static_cast<int>(obstacles_.size()) - 1;
}

void Avoidance::Step() {
  if (!(timeStep_ > 0)) return;
  const int splits = static_cast<int>(std::min<float>(std::ceil(timeStep_ / longestStep), maxSplits));
  for (int split = 0; split < splits; ++split) Advance(timeStep_ / static_cast<float>(splits));
}

// All choose before anybody moves.
void Avoidance::Advance(float seconds) {
  Neighbors neighbors(agents_);
  std::vector<Vector2> chosen(agents_.size());
  for (size_t agent = 0; agent < agents_.size(); ++agent)
    chosen[agent] = ChooseVelocity(agent, neighbors, seconds);
  for (size_t agent = 0; agent < agents_.size(); ++agent) {
    agents_[agent].velocity = chosen[agent];
    agents_[agent].position += chosen[agent] * seconds;
  }
}

Vector2 Avoidance::ChooseVelocity(size_t number, Neighbors& neighbors, float seconds) {
  const Agent& agent = agents_[number];
  limits_.clear();
  LimitByObstacles(agent);
  const size_t obstacleLimits = limits_.size();
  Vector2 wish = AroundObstacles(agent);
  if (agent.settings.radius > 0)
    for (const uint32_t other : neighbors.Of(number, agent))
      limits_.push_back(LimitByNeighbor(number, other, seconds));

  // Crowds that meet head-on would jam. So whoever is hindered keeps a little to the right, and of those who
  // are stuck every other one backs out.
  const auto hinders = [&](const VelocityLimit& limit) { return Dot(wish, limit.normal) < limit.offset; };
  if (std::ranges::any_of(std::span(limits_).subspan(obstacleLimits), hinders)) {
    const float speed = std::max(std::min(wish.Length(), agent.settings.maxSpeed), touching);
    const float angle = number % 2 == 1 && agent.velocity.Length() < 0.2f * speed ? 2.2f : 0.2f;
    wish = Turned(wish, -std::sin(angle), std::cos(angle));
  }
  return NearestAllowedVelocity(wish, agent.settings.maxSpeed, limits_, obstacleLimits);
}

// Limits alone would halt an agent before a wall. So one that is about to touch an obstacle heads for the end
// of its outline: the one that lies more in its way.
Vector2 Avoidance::AroundObstacles(const Agent& agent) const {
  const float speed = agent.preferred.Length();
  if (speed < touching) return agent.preferred;
  const Vector2 heading = agent.preferred / speed;
  const float clearance = agent.settings.radius * 1.2f;
  const float reach = clearance + 3 * std::min(speed, agent.settings.maxSpeed);

  for (const std::vector<Vector2>& corners : std::span(obstacles_).first(processedObstacles_)) {
    bool isNear = false;
    ForEachEdge(corners, [&](Vector2 from, Vector2 to) {
      isNear |= (NearestOnSegment(agent.position, from, to) - agent.position).Length() < reach;
    });
    if (!isNear) continue;

    Vector2 left = Tangent(corners[0] - agent.position, clearance, 1);
    Vector2 right = Tangent(corners[0] - agent.position, clearance, -1);
    Vector2 middle;
    for (const Vector2 corner : corners)
      middle += (corner - agent.position) / static_cast<float>(corners.size());
    const auto angle = [&](Vector2 way) { return std::atan2(Cross(middle, way), Dot(middle, way)); };
    for (const Vector2 corner : corners) {
      if (const Vector2 way = Tangent(corner - agent.position, clearance, 1); angle(way) > angle(left))
        left = way;
      if (const Vector2 way = Tangent(corner - agent.position, clearance, -1); angle(way) < angle(right))
        right = way;
    }
    if (angle(heading) >= angle(left) || angle(heading) <= angle(right)) continue;

    const Vector2 tendency = agent.preferred + agent.velocity * 4;  // so that it keeps to a side once chosen
    return (Dot(left, tendency) > Dot(right, tendency) ? left : right) * speed;
  }
  return agent.preferred;
}

// Within its horizon an agent may come only as much nearer to an edge as there is room.
void Avoidance::LimitByObstacles(const Agent& agent) {
  const AgentSettings& settings = agent.settings;
  const float horizon = std::max(settings.obstacleTimeHorizon, longestStep);
  for (const std::vector<Vector2>& corners : std::span(obstacles_).first(processedObstacles_)) {
    ForEachEdge(corners, [&](Vector2 from, Vector2 to) {
      const Vector2 away = agent.position - NearestOnSegment(agent.position, from, to);
      const float distance = away.Length();
      const float room = std::max(0.0f, distance - settings.radius);
      if (distance > touching && room < horizon * settings.maxSpeed)
        limits_.push_back({away / distance, -room / horizon});
    });
  }
}

// The relative velocities that lead to a collision within the horizon form a cone with a round tip. Each of
// the two takes on half of the least change that leaves it.
VelocityLimit Avoidance::LimitByNeighbor(size_t number, size_t neighbor, float seconds) const {
  const Agent &agent = agents_[number], &other = agents_[neighbor];
  Vector2 apart = other.position - agent.position;
  if (apart.Length() < touching) {  // on one spot: their numbers part them
    const float angle = static_cast<float>(number + neighbor);
    apart = Vector2{std::cos(angle), std::sin(angle)} * (number < neighbor ? touching : -touching);
  }
  const Vector2 closing = agent.velocity - other.velocity;
  const float radius = agent.settings.radius + other.settings.radius;
  const bool overlap = apart.Length() <= radius;
  const float horizon = overlap ? seconds : std::max(agent.settings.timeHorizon, seconds);

  const Vector2 fromTip = closing - apart / horizon;
  const float tipDistance = fromTip.Length();
  Vector2 normal;  // of the cone's border where it is nearest, pointing out
  float depth;     // of the relative velocity inside the cone
  if (overlap || -Dot(fromTip, apart) > radius * tipDistance) {
    normal = tipDistance > touching ? fromTip / tipDistance : -apart / apart.Length();
    depth = radius / horizon - tipDistance;
  } else {
    const float side = Cross(apart, fromTip) > 0 ? 1.0f : -1.0f;
    normal = Perpendicular(Tangent(apart, radius, side)) * side;
    depth = -Dot(closing, normal);
  }
  return {normal, Dot(agent.velocity, normal) + depth / 2};
}

}  // namespace engine
