#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace engine {

class Scene;

// Position, rotation and scale of a scene object, and its place in the tree. A write affects all descendants
// immediately.
class Transform : public Component {
 public:
  const Vector3& LocalPosition() const;
  void SetLocalPosition(const Vector3& position);
  const Quaternion& LocalRotation() const { return localRotation_; }
  void SetLocalRotation(const Quaternion& rotation);
  Vector3 LocalAngles() const { return localRotation_.ToEuler(); }
  void SetLocalAngles(const Vector3& degrees) { SetLocalRotation(Quaternion::Euler(degrees)); }
  const Vector3& LocalScale() const { return localScale_; }
  void SetLocalScale(const Vector3& scale);

  Vector3 Position() const;
  void SetPosition(const Vector3& position);
  Quaternion Rotation() const;
  void SetRotation(const Quaternion& rotation);
  Vector3 Angles() const { return Rotation().ToEuler(); }
  void SetAngles(const Vector3& degrees) { SetRotation(Quaternion::Euler(degrees)); }
  Vector3 WorldScale() const;

  Vector3 Forward() const { return Rotation() * Vector3::Forward(); }
  void SetForward(const Vector3& direction) { SetRotation(Quaternion::Look(direction)); }
  Vector3 Right() const { return Rotation() * Vector3::Right(); }
  Vector3 Up() const { return Rotation() * Vector3::Up(); }

  const Matrix4& ToWorld() const;  // own space to the world's
  Vector3 ToWorld(const Vector3& point) const { return ToWorld().Point(point); }
  Vector3 ToLocal(const Vector3& point) const { return ToWorld().Inverse().Point(point); }
  // Rotates about the local axes, or about the world's.
  void Turn(const Vector3& degrees, bool ownAxes = true);
  void TurnAround(const Vector3& point, const Vector3& axis, float degrees);
  void LookAt(const Vector3& point, const Vector3& up = Vector3::Up());

  Transform* Parent() const { return parent_; }
  // Becomes the last child; no parent makes it a root of the active scene. Keeps the world pose or the local
  // one.
  void SetParent(Transform* parent, bool keepWorldPose = true);
  void DetachChildren();  // they become roots, where they are in the world
  int ChildCount() const { return static_cast<int>(children_.size()); }
  Transform* ChildAt(int index) const;
  const std::vector<Transform*>& Children() const { return children_; }
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void MakeFirst() { SetSiblingIndex(0); }
  void MakeLast() { SetSiblingIndex(INT32_MAX); }
  bool IsBelow(const Transform* ancestor) const;  // true for the transform itself, too
  // By direct children's names joined with "/", inactive ones included; null when missing.
  Ref<Transform> Child(std::string_view path) const;

  // Rises with every change of the pose or size in the world.
  uint32_t Version() const { return version_; }
  // Rises with every new parent.
  uint32_t ParentVersion() const { return parentVersion_; }

 protected:
  // For rectangles, which follow their parents: works out the local position before it is read.
  virtual void Arrange() const {}
  virtual void Place(const Vector3& localPosition) { localPosition_ = localPosition; }
  void Changed();

  mutable Vector3 localPosition_;

 private:
  friend class SceneObject;
  friend class Scene;
  friend void Describe(Class<Transform>& type);

  void Settle() const;
  std::vector<Transform*>& Siblings() const;
  void TakeOver(Transform& former);

  Quaternion localRotation_;
  Vector3 localScale_ = Vector3::One();

  mutable bool isStale_ = true;  // then all descendants are, too
  mutable Matrix4 toWorld_;
  mutable Quaternion rotation_;
  uint32_t version_ = 0, parentVersion_ = 0;

  Transform* parent_ = nullptr;
  std::vector<Transform*> children_;
};

}  // namespace engine
