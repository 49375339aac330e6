#pragma once

#include <vector>

#include "engine/graphics/Material.h"
#include "engine/scene/Component.h"

namespace engine {

// For components that want to know whether a renderer on their object is seen. They are told after the
// drawing of the frame in which that changed.
class VisibilityListener {
 public:
  virtual void OnBecameVisible() {}
  virtual void OnBecameInvisible() {}

 protected:
  ~VisibilityListener() = default;
};

// A component that shows something of the world: its materials, and its place among what is drawn.
class Renderer : public Component {
 public:
  // Shared: a change shows on all its users.
  Material* SharedMaterial() const { return SharedMaterialAt(0); }
  void SetSharedMaterial(Material* material) { SetSharedMaterialAt(0, material); }
  const std::vector<Held<Material>>& SharedMaterials() const { return materials_; }
  void SetSharedMaterials(std::vector<Held<Material>> materials);
  // Its own: copied at first use, and gone with the renderer.
  Material* OwnMaterial() { return OwnMaterialAt(0); }
  std::vector<Held<Material>> OwnMaterials();

  // One scale for canvases and renderers. It counts for what is transparent; opaque things hide each other by
  // distance.
  int SortingOrder() const { return sortingOrder_; }
  void SetSortingOrder(int order) { sortingOrder_ = order; }

  bool CastsShadows() const { return castsShadows_; }
  void SetCastsShadows(bool casts) { castsShadows_ = casts; }
  bool ReceivesShadows() const { return receivesShadows_; }
  void SetReceivesShadows(bool receives) { receivesShadows_ = receives; }

  virtual Bounds LocalBounds() const = 0;
  virtual Bounds WorldBounds() const = 0;

  // Whether its bounds lay in the view of any camera in the last frame.
  bool IsVisible() const { return isVisible_; }

  // For the drawing classes.
  void MarkSeen();
  static void SendVisibilityNotices();

 protected:
  Material* SharedMaterialAt(size_t index) const {
    return index < materials_.size() ? materials_[index].Get() : nullptr;
  }
  void SetSharedMaterialAt(size_t index, Material* material);
  Material* OwnMaterialAt(size_t index);

 private:
  friend void Describe(Class<Renderer>& type);

  std::vector<Held<Material>> materials_;
  std::vector<Ref<Material>> own_;  // those of them that are copies of our own
  int sortingOrder_ = 0;
  bool castsShadows_ = true;
  bool receivesShadows_ = true;
  bool isVisible_ = false;
  bool isSeen_ = false;  // since the last notices
};

// The box around a box that was moved, turned and scaled.
Bounds Transformed(const Matrix4& matrix, const Bounds& bounds);

}  // namespace engine
