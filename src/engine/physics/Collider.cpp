/*
 * Tests rays against boxes and meshes in two stages. Cast() first tries a world-space box, brought
 * up to date only when a cast finds the transform or shape changed, then takes the ray into local
 * space, where CastLocal() does the exact test. Interval serves the world box, the box shape and
 * the mesh's triangle groups alike. Enabled colliders stand in one static list that Enter() and
 * Leave() maintain.
 */
#include "engine/physics/Collider.h"

#include <utility>

#include "engine/core/Class.h"
#include "engine/graphics/Renderer.h"

namespace engine {
namespace {

// The part of a ray that lies within a box.
struct Interval {
  float enter = -std::numeric_limits<float>::infinity();
  float leave = std::numeric_limits<float>::infinity();
  int axis = 0;  // of the side where it enters

  Interval(const Bounds& box, const Vector3& origin, const Vector3& direction) {
    const Vector3 low = box.Low(), high = box.High();
    Cut(0, low.x, high.x, origin.x, direction.x);
    Cut(1, low.y, high.y, origin.y, direction.y);
    Cut(2, low.z, high.z, origin.z, direction.z);
  }

  // A ray that starts inside has a negative `enter` and still passes, since the shape within the
  // bounds may lie ahead of it.
  bool IsWithin(float distance) const { return enter <= leave && leave >= 0 && enter <= distance; }

 private:
  void Cut(int side, float low, float high, float origin, float direction) {
    // Parallel to these sides: dividing would give infinities, or NaN for an origin on a side.
    // Outside them, `leave` drops to minus infinity, which no later cut can raise.
    if (direction == 0) {
      if (origin < low || origin > high) leave = -std::numeric_limits<float>::infinity();
      return;
    }
    float near = (low - origin) / direction, far = (high - origin) / direction;
    // Against the axis the high side comes first: from 5 with direction -1, the sides -1 and 1
    // give 6 and 4, swapped to 4 and 6.
    if (near > far) std::swap(near, far);
    if (near > enter) {
      enter = near;
      axis = side;
    }
    leave = std::min(leave, far);
  }
};

}  // namespace

void Collider::Enter() {
  index_ = active_.size();
  active_.push_back(this);
}

// The last entry fills the gap, so leaving takes constant time but changes the order: A leaving A,
// B, C gives C, B. It also works when this is the last entry.
void Collider::Leave() {
  active_.back()->index_ = index_;
  active_[index_] = active_.back();
  active_.pop_back();
}

void Collider::UpdateBounds() {
  const Transform& transform = GetTransform();
  const Matrix4& toWorld = transform.ToWorld();
  isDirty_ = false;
  version_ = transform.Version();
  worldBounds_ = Transformed(toWorld, LocalBounds());
  worldBounds_.extents += Vector3::One() * 1e-3f;  // rounding must not cut off a side
}

std::optional<Collider::Hit> Collider::Cast(const Ray& ray, float distance) {
  if (isDirty_ || version_ != GetTransform().Version() || HasNewShape()) UpdateBounds();
  if (!Interval(worldBounds_, ray.origin, ray.direction).IsWithin(distance)) return {};

  LocalHit hit{distance, {}, {}};
  const Matrix4& toWorld = GetTransform().ToWorld();
  // The local direction is not normalized again. At scale 2 it has length 0.5, so a point 5 local
  // units away still gets distance 10, as in the world.
  const Matrix4 toLocal = toWorld.Inverse();
  if (!CastLocal(toLocal.Point(ray.origin), toLocal.Direction(ray.direction), hit)) return {};
  // Directions within the surface stay within it under uneven scale, where a normal put through
  // the same matrix would tilt. Hence the normal is built afterwards.
  const Vector3 normal = Cross(toWorld.Direction(hit.along), toWorld.Direction(hit.across)).Normalized();
  return Hit{hit.distance, Dot(normal, ray.direction) > 0 ? -normal : normal};
}

void BoxCollider::SetCenter(const Vector3& center) {
  center_ = center;
  ShapeChanged();
}

void BoxCollider::SetSize(const Vector3& size) {
  size_ = size;
  ShapeChanged();
}

Bounds BoxCollider::LocalBounds() const {
  return {center_, Vector3(std::abs(size_.x), std::abs(size_.y), std::abs(size_.z)) / 2};
}

bool BoxCollider::CastLocal(const Vector3& origin, const Vector3& direction, LocalHit& nearest) const {
  const Interval inside(LocalBounds(), origin, direction);
  // A negative `enter` means that the ray starts inside or the box lies behind; neither is a hit.
  if (inside.enter > inside.leave || inside.enter < 0 || inside.enter > nearest.distance) return false;
  const Vector3 axes[] = {Vector3::Right(), Vector3::Up(), Vector3::Forward()};
  // The two axes other than the entered one span that side: entering along y (1) gives z (2) and x
  // (0).
  nearest = {inside.enter, axes[(inside.axis + 1) % 3], axes[(inside.axis + 2) % 3]};
  return true;
}

void MeshCollider::SetMesh(Mesh* mesh) {
  mesh_ = mesh;
  ShapeChanged();
}

// Noting the version makes HasNewShape() false until the mesh's bounds change again.
Bounds MeshCollider::LocalBounds() const {
  if (!mesh_) return {};
  meshVersion_ = mesh_->BoundsVersion();
  return mesh_->GetBounds();
}

bool MeshCollider::CastLocal(const Vector3& origin, const Vector3& direction, LocalHit& nearest) const {
  if (!mesh_) return false;
  const std::vector<Vector3>& points = mesh_->Positions();
  bool isHit = false;
  for (const auto& [bounds, corners] : mesh_->TriangleGroups()) {
    if (!Interval(bounds, origin, direction).IsWithin(nearest.distance)) continue;
    for (size_t i = 0; i < corners.size(); i += 3) {
      const Vector3& corner = points[corners[i]];
      const Vector3 along = points[corners[i + 1]] - corner, across = points[corners[i + 2]] - corner;
      // Where the ray meets the triangle's plane, in barycentric coordinates.
      const Vector3 p = Cross(direction, across);
      const float facing = Dot(along, p);
      if (facing <= 0) continue;  // seen from behind, or along its plane
      const Vector3 toOrigin = origin - corner;
      const float u = Dot(toOrigin, p) / facing;
      const Vector3 q = Cross(toOrigin, along);
      const float v = Dot(direction, q) / facing;
      const float distance = Dot(across, q) / facing;
      // The point is corner + u * along + v * across. With the corner at 0, along (4,0,0), across
      // (0,4,0) and a ray from (1,1,5) towards (0,0,-1), `facing` is 16, u and v are 0.25 and the
      // distance is 5. Edges count as inside, so neighbours leave no gap.
      if (u < 0 || v < 0 || u + v > 1 || distance < 0 || distance > nearest.distance) continue;
      nearest = {distance, along, across};
      isHit = true;
    }
  }
  return isHit;
}

void Describe(Class<Collider>& type) {
  type.Base<Component>().Scriptable().Field<&Collider::Surface, &Collider::SetSurface>();
}

void Describe(Class<BoxCollider>& type) {
  type.Base<Collider>()
      .Scriptable()
      .Field<&BoxCollider::Center, &BoxCollider::SetCenter>()
      .Field<&BoxCollider::Size, &BoxCollider::SetSize>();
}

void Describe(Class<MeshCollider>& type) {
  type.Base<Collider>().Scriptable().Field<&MeshCollider::GetMesh, &MeshCollider::SetMesh>("Mesh");
}

}  // namespace engine
