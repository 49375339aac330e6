#include "engine/effects/Ribbons.h"

#include "engine/core/Class.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/Transform.h"

namespace engine {
namespace {

// A point of the ribbon's middle line.
struct Joint {
  Vector3 position;
  float fraction;  // of the whole length
};

// Leaves out repeated points, and adds one wherever the gradient has a key, which would else not show.
std::vector<Joint> Joints(const std::vector<Vector3>& points, const Gradient& gradient) {
  std::vector<Joint> joints;
  float length = 0;
  for (const Vector3& point : points) {
    const float step = joints.empty() ? 0 : Distance(joints.back().position, point);
    if (joints.empty() || step > 1e-4f) joints.push_back({point, length += step});
  }
  if (joints.size() < 2) return {};
  for (Joint& joint : joints) joint.fraction /= length;

  const auto addAt = [&](float fraction) {
    const auto after = std::ranges::upper_bound(joints, fraction, {}, &Joint::fraction);
    if (after == joints.begin() || after == joints.end()) return;
    const Joint from = after[-1], to = *after;
    if (fraction - from.fraction < 1e-3f || to.fraction - fraction < 1e-3f) return;
    const float between = (fraction - from.fraction) / (to.fraction - from.fraction);
    joints.insert(after, {Lerp(from.position, to.position, between), fraction});
  };
  for (const Gradient::ColorKey& key : gradient.Colors()) addAt(key.time);
  for (const Gradient::AlphaKey& key : gradient.Alphas()) addAt(key.time);
  return joints;
}

}  // namespace

Bounds Ribbon::WorldBounds() const {
  const std::vector<Vector3> points = WorldPoints();
  Bounds bounds{points.empty() ? GetTransform().Position() : points.front(), {}};
  for (const Vector3& point : points) bounds.Include(point);
  bounds.extents += Vector3::One() * std::max(std::abs(startWidth_), std::abs(endWidth_));
  return bounds;
}

Bounds Ribbon::LocalBounds() const {
  return Transformed(GetTransform().ToWorld().Inverse(), WorldBounds());
}

void Ribbon::Paint(Painter& painter, const Camera& camera) {
  const std::vector<Joint> joints = Joints(WorldPoints(), gradient_);
  if (joints.empty()) return;
  const Vector3 eye = camera.GetTransform().Position(), forward = camera.GetTransform().Forward();
  const size_t last = joints.size() - 1;
  const std::span<PaintVertex> quads = painter.AddQuads(last, nullptr, &MaterialOrDefault());
  for (size_t i = 0; i <= last; ++i) {
    const auto [position, fraction] = joints[i];
    const Vector3 in = (position - joints[i > 0 ? i - 1 : i].position).Normalized();
    const Vector3 out = (joints[std::min(i + 1, last)].position - position).Normalized();
    const Vector3 along = (in + out).Normalized();
    const Vector3 view = isFlat_ ? -Vector3::Up() : camera.IsOrthographic() ? forward : position - eye;
    const float miter = 1 / std::max(Dot(along, i > 0 ? in : out), 0.5f);  // keeps the width around corners
    const Vector3 side =
        Cross(view, along).Normalized() * (Lerp(startWidth_, endWidth_, fraction) * miter / 2);
    const uint32_t color = PaintColor(gradient_.At(fraction));
    const PaintVertex right{position - side, {fraction, 0}, color},
        left{position + side, {fraction, 1}, color};
    if (i > 0) {
      quads[i * 4 - 2] = left;
      quads[i * 4 - 1] = right;
    }
    if (i < last) {
      quads[i * 4] = right;
      quads[i * 4 + 1] = left;
    }
  }
}

void LineRenderer::SetPoint(int index, const Vector3& point) {
  constexpr int maxPoints = 10'000;
  if (index < 0 || index >= maxPoints) throw std::out_of_range("a line has no such point");
  if (index >= std::ssize(points_)) points_.resize(index + 1);
  points_[index] = point;
}

std::vector<Vector3> LineRenderer::WorldPoints() const {
  std::vector<Vector3> points = points_;
  if (!usesWorldSpace_)
    for (Vector3& point : points) point = GetTransform().ToWorld(point);
  return points;
}

void TrailRenderer::OnDisabled() {
  SetAdvancing(false);
  Clear();
}

void TrailRenderer::Advance(float seconds) {
  for (Point& point : points_) point.age += seconds;
  const Vector3 here = GetTransform().Position();
  if (points_.empty() || Distance(points_.front().position, here) > std::max(minDistance_, 0.0f))
    points_.push_front({here, 0});
  while (points_.size() > 1 && points_.end()[-2].age >= lifetime_) points_.pop_back();
  // The end slides towards the next point, so that the trail shrinks smoothly.
  Point& end = points_.back();
  if (end.age <= lifetime_) return;
  const Point next = points_.size() > 1 ? points_.end()[-2] : Point{here, 0};
  end = {Lerp(end.position, next.position, (end.age - lifetime_) / (end.age - next.age)), lifetime_};
}

std::vector<Vector3> TrailRenderer::WorldPoints() const {
  std::vector<Vector3> points{GetTransform().Position()};
  for (const Point& point : points_) points.push_back(point.position);
  return points;
}

void Describe(Class<Ribbon>& type) {
  type.Base<EffectRenderer>()
      .Field<&Ribbon::startWidth_>("StartWidth")
      .Field<&Ribbon::endWidth_>("EndWidth")
      .Field<&Ribbon::gradient_>("Gradient")
      .Field<&Ribbon::isFlat_>("IsFlat");
}

void Describe(Class<LineRenderer>& type) {
  type.Base<Ribbon>()
      .Field<&LineRenderer::points_>("Points")
      .Field<&LineRenderer::usesWorldSpace_>("UsesWorldSpace")
      .Method<&LineRenderer::SetPoint>();
}

void Describe(Class<TrailRenderer>& type) {
  type.Base<Ribbon>()
      .Field<&TrailRenderer::lifetime_>("Lifetime")
      .Field<&TrailRenderer::minDistance_>("MinDistance")
      .Method<&TrailRenderer::Clear>();
}

}  // namespace engine
