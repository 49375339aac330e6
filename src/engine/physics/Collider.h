#pragma once

#include <optional>

#include "engine/graphics/Mesh.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// A shape that rays hit while the component is active and enabled.
class Collider : public Component {
 public:
  // All that are active and enabled, in no order.
  static const std::vector<Collider*>& Active() { return active_; }

  struct Hit {
    float distance;
    Vector3 normal;  // towards the ray's origin
  };
  // The first hit nearer than the given distance. The ray's direction has length 1.
  std::optional<Hit> Cast(const Ray& ray, float distance);

  // What it is made of, for whoever wants to know.
  const std::string& Surface() const { return surface_; }
  void SetSurface(std::string name) { surface_ = std::move(name); }

 protected:
  // In own space, where the direction may have any length, and distances are counted in it.
  struct OwnHit {
    float distance;
    Vector3 along, across;  // two directions within the surface
  };
  void ShapeChanged() { isStale_ = true; }

 private:
  friend void Describe(Class<Collider>& type);

  virtual Bounds OwnBounds() const = 0;
  virtual bool CastOwn(const Vector3& origin, const Vector3& direction, OwnHit& nearest) const = 0;
  virtual bool HasNewShape() const { return false; }  // without a call of ShapeChanged()

  void Enter() override;
  void Leave() override;
  void UpdateBounds();

  static inline std::vector<Collider*> active_;
  std::string surface_;
  size_t place_ = 0;  // among the active ones
  bool isStale_ = true;
  uint32_t version_ = 0;  // of the transform that the bounds belong to
  Bounds inWorld_;
};

class BoxCollider : public Collider {
 public:
  const Vector3& Center() const { return center_; }
  void SetCenter(const Vector3& center);
  const Vector3& Size() const { return size_; }
  void SetSize(const Vector3& size);

 private:
  friend void Describe(Class<BoxCollider>& type);

  Bounds OwnBounds() const override;
  bool CastOwn(const Vector3& origin, const Vector3& direction, OwnHit& nearest) const override;

  Vector3 center_;
  Vector3 size_ = Vector3::One();
};

class MeshCollider : public Collider {
 public:
  Mesh* GetMesh() const { return mesh_; }
  void SetMesh(Mesh* mesh);

 private:
  friend void Describe(Class<MeshCollider>& type);

  bool HasNewShape() const override { return mesh_ && mesh_->BoundsVersion() != meshVersion_; }
  Bounds OwnBounds() const override;
  bool CastOwn(const Vector3& origin, const Vector3& direction, OwnHit& nearest) const override;

  Held<Mesh> mesh_;
  mutable uint32_t meshVersion_ = 0;
};

}  // namespace engine
