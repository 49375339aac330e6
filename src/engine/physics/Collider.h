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

  // The name of its surface material, such as "Grass".
  const std::string& Surface() const { return surface_; }
  void SetSurface(std::string name) { surface_ = std::move(name); }

 protected:
  // In local space. The ray's direction is scaled along with it, so distances stay those of the world.
  struct LocalHit {
    float distance;
    Vector3 along, across;  // two directions within the surface
  };
  void ShapeChanged() { isDirty_ = true; }

 private:
  friend void Describe(Class<Collider>& type);

  virtual Bounds LocalBounds() const = 0;
  virtual bool CastLocal(const Vector3& origin, const Vector3& direction, LocalHit& nearest) const = 0;
  virtual bool HasNewShape() const { return false; }  // a change that ShapeChanged() was not called for

  void Enter() override;
  void Leave() override;
  void UpdateBounds();

  static inline std::vector<Collider*> active_;
  std::string surface_;
  size_t index_ = 0;  // in active_
  bool isDirty_ = true;
  uint32_t version_ = 0;  // of the transform that the bounds belong to
  Bounds worldBounds_;
};

class BoxCollider : public Collider {
 public:
  const Vector3& Center() const { return center_; }
  void SetCenter(const Vector3& center);
  const Vector3& Size() const { return size_; }
  void SetSize(const Vector3& size);

 private:
  friend void Describe(Class<BoxCollider>& type);

  Bounds LocalBounds() const override;
  bool CastLocal(const Vector3& origin, const Vector3& direction, LocalHit& nearest) const override;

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
  Bounds LocalBounds() const override;
  bool CastLocal(const Vector3& origin, const Vector3& direction, LocalHit& nearest) const override;

  Held<Mesh> mesh_;
  mutable uint32_t meshVersion_ = 0;
};

}  // namespace engine
