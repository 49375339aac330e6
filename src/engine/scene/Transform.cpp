/*
 * Keeps a tree of local poses and works out world poses on demand. Setters store a local value and
 * mark the transform and its descendants stale through Changed; the next world read has Settle
 * rebuild the matrix and rotation from the parent's. World setters convert into the parent's space
 * and go through the local ones. SetParent relinks the tree and keeps sibling lists, scene and
 * active state in step.
 */
#include "engine/scene/Transform.h"

#include <algorithm>

#include "engine/core/Class.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/TreeDepth.h"

namespace engine {

// Stops at a stale transform, relying on those below it being stale too; Settle keeps to that by
// refreshing the parent along with the child. Several changes without a world read between them
// raise the version once.
void Transform::Changed() {
  if (isStale_) return;
  isStale_ = true;
  ++version_;
  for (Transform* child : children_) child->Changed();
}

void Transform::Settle() const {
  if (!isStale_) return;
  Arrange();
  toWorld_ = Matrix4::Pose(localPosition_, localRotation_, localScale_);
  rotation_ = localRotation_;
  if (parent_) {
    toWorld_ = parent_->ToWorld() * toWorld_;
    rotation_ = parent_->Rotation() * rotation_;
  }
  isStale_ = false;
}

const Vector3& Transform::LocalPosition() const {
  if (isStale_) Arrange();
  return localPosition_;
}

void Transform::SetLocalPosition(const Vector3& position) {
  Place(position);
  Changed();
}

void Transform::SetLocalRotation(const Quaternion& rotation) {
  localRotation_ = rotation.Normalized();
  Changed();
}

void Transform::SetLocalScale(const Vector3& scale) {
  localScale_ = scale;
  Changed();
}

const Matrix4& Transform::ToWorld() const {
  Settle();
  return toWorld_;
}

Vector3 Transform::Position() const {
  const Matrix4& world = ToWorld();
  return {world.m[12], world.m[13], world.m[14]};
}

void Transform::SetPosition(const Vector3& position) {
  SetLocalPosition(parent_ ? parent_->ToLocal(position) : position);
}

Quaternion Transform::Rotation() const {
  Settle();
  return rotation_;
}

void Transform::SetRotation(const Quaternion& rotation) {
  SetLocalRotation(parent_ ? parent_->Rotation().Inverse() * rotation : rotation);
}

Vector3 Transform::WorldScale() const {
  Vector3 scale = localScale_;
  for (const Transform* above = parent_; above; above = above->parent_) scale = scale * above->localScale_;
  return scale;
}

// The order of the product picks the axes: a turn on the right acts in the transform's own axes,
// one on the left in those of the world.
void Transform::Turn(const Vector3& degrees, bool ownAxes) {
  const Quaternion turn = Quaternion::Euler(degrees);
  if (ownAxes)
    SetLocalRotation(localRotation_ * turn);
  else
    SetRotation(turn * Rotation());
}

void Transform::TurnAround(const Vector3& point, const Vector3& axis, float degrees) {
  const Quaternion turn = Quaternion::AngleAxis(degrees, axis);
  SetPosition(point + turn * (Position() - point));
  SetRotation(turn * Rotation());
}

void Transform::LookAt(const Vector3& point, const Vector3& up) {
  SetRotation(Quaternion::Look(point - Position(), up));
}

std::vector<Transform*>& Transform::Siblings() const {
  return parent_ ? parent_->children_ : Owner()->scene_->roots_;
}

// True if at least that many levels hang below the top; the search ends at the first branch deep
// enough.
static bool HasLevels(const Transform& top, int count) {
  return count <= 0 || std::ranges::any_of(top.Children(), [count](const Transform* child) {
           return HasLevels(*child, count - 1);
         });
}

// Allows 500 levels from the root to the deepest descendant. Under a parent on level 499 there is
// room for 1: a childless child fits, one with a child of its own throws. A null child stands for
// a new one without children.
void CheckDepth(const Transform* parent, const Transform* child) {
  int room = 500;
  for (const Transform* each = parent; each; each = each->Parent()) --room;
  if (parent && (child ? HasLevels(*child, room) : room <= 0))
    throw std::runtime_error(parent->Owner()->Name() + " lies too deep for another child");
}

void Transform::SetParent(Transform* parent, bool keepWorldPose) {
  if (parent == parent_ || (parent && parent->IsBelow(this))) return;
  // A throw here leaves the tree as it was. The world pose is read next, because it can't be had
  // once the parent has changed.
  CheckDepth(parent, this);
  const Vector3 position = Position(), scale = WorldScale();
  const Quaternion rotation = Rotation();

  // Siblings goes by the current parent and scene, so the transform must leave the old list before
  // they change and enter the new one after.
  std::erase(Siblings(), this);
  parent_ = parent;
  ++parentVersion_;
  Owner()->SetScene(parent ? parent->Owner()->scene_ : &Scenes::Target());
  Siblings().push_back(this);
  Changed();

  if (keepWorldPose) {
    const Vector3 above = parent ? parent->WorldScale() : Vector3::One();
    // World scale 6 under a parent's 2 gives local 3; where the parent's scale is 0, the result is
    // 0 in place of a division by zero.
    const auto divide = [](float whole, float part) { return part == 0 ? 0 : whole / part; };
    SetLocalScale({divide(scale.x, above.x), divide(scale.y, above.y), divide(scale.z, above.z)});
    SetRotation(rotation);
    SetPosition(position);
  }
  // Last, because it can run hooks, which then find the tree and the pose complete.
  Owner()->UpdateActive();
}

void Transform::DetachChildren() {
  // SetParent removes each child from the list, hence the copy. The parent check below passes over
  // children that a hook has moved elsewhere.
  const std::vector<Ref<Transform>> children(children_.begin(), children_.end());  // hooks may destroy some
  for (const Ref<Transform>& child : children)
    if (child && child->parent_ == this) child->SetParent(nullptr);
}

Transform* Transform::ChildAt(int index) const {
  return index >= 0 && index < ChildCount() ? children_[index] : nullptr;
}

int Transform::SiblingIndex() const {
  const auto& siblings = Siblings();
  return static_cast<int>(std::ranges::find(siblings, this) - siblings.begin());
}

// The index counts without the transform itself: moving A of A, B, C to 1 gives B, A, C. Values
// out of range go to the nearer end.
void Transform::SetSiblingIndex(int index) {
  auto& siblings = Siblings();
  std::erase(siblings, this);
  siblings.insert(siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size())), this);
}

// Counts the transform as below itself, which lets SetParent refuse itself as well as its
// descendants as the new parent.
bool Transform::IsBelow(const Transform* ancestor) const {
  for (const Transform* each = this; each; each = each->parent_)
    if (each == ancestor) return true;
  return false;
}

// Tries each child of the first name until the rest of the path fits: for a/b, an a without a b is
// passed over for a later a that has one.
Ref<Transform> Transform::Child(std::string_view path) const {
  const size_t end = std::min(path.find('/'), path.size());
  for (Transform* child : children_) {
    if (child->Owner()->Name() != path.substr(0, end)) continue;
    if (end == path.size()) return child;
    if (const Ref<Transform> found = child->Child(path.substr(end + 1))) return found;
  }
  return {};
}

// Puts this into the former's place among its siblings and adopts its children, marking them stale
// under their new parent. The former is left childless but keeps its parent pointer.
void Transform::TakeOver(Transform& former) {
  std::ranges::replace(former.Siblings(), &former, this);
  parent_ = former.parent_;
  children_ = std::exchange(former.children_, {});
  for (Transform* child : children_) {
    child->parent_ = this;
    child->Changed();
  }
  localRotation_ = former.localRotation_;
  localScale_ = former.localScale_;
  Place(former.localPosition_);
}

// Parent is offered without a setter, so scripts change it through SetParent. Arguments left out
// mean a kept world pose, a turn about the own axes and Vector3::Up.
void Describe(Class<Transform>& type) {
  type.Base<Component>()
      .Scriptable()
      .Field<&Transform::LocalPosition, &Transform::SetLocalPosition>()
      .Field<&Transform::LocalAngles, &Transform::SetLocalAngles>()
      .Field<&Transform::LocalScale, &Transform::SetLocalScale>()
      .Property<&Transform::LocalRotation, &Transform::SetLocalRotation>()
      .Property<&Transform::Position, &Transform::SetPosition>()
      .Property<&Transform::Rotation, &Transform::SetRotation>()
      .Property<&Transform::Angles, &Transform::SetAngles>()
      .Property<&Transform::WorldScale>()
      .Property<&Transform::Forward, &Transform::SetForward>()
      .Property<&Transform::Right>()
      .Property<&Transform::Up>()
      .Property<&Transform::Parent>()
      .Property<&Transform::ChildCount>()
      .Method<[](Transform& self, Transform* parent, std::optional<bool> keepWorldPose) {
        self.SetParent(parent, keepWorldPose.value_or(true));
      }>("SetParent")
      .AllowNil()
      .Method<&Transform::DetachChildren>()
      .Method<&Transform::ChildAt>()
      .Method<&Transform::Child>()
      .Method<&Transform::SiblingIndex>()
      .Method<&Transform::SetSiblingIndex>()
      .Method<&Transform::MakeFirst>()
      .Method<&Transform::MakeLast>()
      .Method<Overload<const Vector3&>(&Transform::ToWorld)>()
      .Method<&Transform::ToLocal>()
      .Method<[](Transform& self, const Vector3& degrees, std::optional<bool> ownAxes) {
        self.Turn(degrees, ownAxes.value_or(true));
      }>("Turn")
      .Method<&Transform::TurnAround>()
      .Method<[](Transform& self, const Vector3& point, std::optional<Vector3> up) {
        self.LookAt(point, up.value_or(Vector3::Up()));
      }>("LookAt");
}

}  // namespace engine
