/*
 * Keeps what all renderers share: their materials, their bounds and the notices about visibility.
 * MarkSeen flags a renderer, and SendVisibilityNotices compares the flags with the former state,
 * resets them and tells the listeners of each change. Materials are shared until an own one is
 * asked for, which puts a copy in the slot.
 */
#include "engine/graphics/Renderer.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"

namespace engine {

static std::vector<Ref<Renderer>> visibleOrSeen;

void Renderer::MarkSeen() {
  // Visible renderers are still in the list from before, so each is in it only once.
  if (!std::exchange(isSeen_, true) && !isVisible_) visibleOrSeen.push_back(this);
}

void Renderer::SendVisibilityNotices() {
  // Listeners run only after the walk, as they may change the list.
  std::vector<Ref<Renderer>> changed;
  std::erase_if(visibleOrSeen, [&](const Ref<Renderer>& each) {
    Renderer* renderer = each;
    if (!renderer) return true;
    const bool isSeen = std::exchange(renderer->isSeen_, false);
    if (std::exchange(renderer->isVisible_, isSeen) != isSeen) changed.push_back(each);
    // One that was visible and is now unseen gets its notice and leaves the list.
    return !isSeen;
  });
  for (const Ref<Renderer>& renderer : changed) {
    if (!renderer) continue;  // a listener may destroy anything
    // Read once, since the renderer may be gone before the last listener is called.
    const bool isVisible = renderer->isVisible_;
    for (const Ref<VisibilityListener>& listener : renderer->Owner()->GetAll<VisibilityListener>())
      if (listener)
        Guarded(dynamic_cast<const Object&>(*listener),
                [&] { isVisible ? listener->OnBecameVisible() : listener->OnBecameInvisible(); });
  }
}

void Renderer::SetSharedMaterials(std::vector<Held<Material>> materials) {
  materials_ = std::move(materials);
}

void Renderer::SetSharedMaterialAt(size_t index, Material* material) {
  // Slots in between stay empty: index 2 in an empty list makes three.
  if (index >= materials_.size()) materials_.resize(index + 1);
  materials_[index] = material;
}

Material* Renderer::OwnMaterialAt(size_t index) {
  Material* present = SharedMaterialAt(index);
  const auto isIt = [&](const Ref<Material>& each) { return each == present; };
  // A copy made earlier is returned as it is, so asking again doesn't copy again. An empty slot
  // gives null.
  if (!present || std::ranges::any_of(own_, isIt)) return present;
  std::erase(own_, nullptr);
  const Held<Material> copy = MakeAsset<Material>(*present);
  own_.push_back(copy.Reference());
  materials_[index] = copy;
  return copy;
}

std::vector<Held<Material>> Renderer::OwnMaterials() {
  for (size_t i = 0; i < materials_.size(); ++i) OwnMaterialAt(i);
  return materials_;
}

// The result is a box along the axes around the turned box. Each half size sums the absolute
// shares of the three extents: a cube with extents of 1, turned by 45 degrees around z, reaches
// 0.71 + 0.71 = 1.41 along x.
Bounds Transformed(const Matrix4& matrix, const Bounds& bounds) {
  const auto& m = matrix.m;
  const Vector3& e = bounds.extents;
  const auto reach = [&](int row) {
    return std::abs(m[row]) * e.x + std::abs(m[row + 4]) * e.y + std::abs(m[row + 8]) * e.z;
  };
  return {matrix.Point(bounds.center), {reach(0), reach(1), reach(2)}};
}

void Describe(Class<Renderer>& type) {
  type.Base<Component>()
      .Scriptable()
      .Field<&Renderer::SharedMaterials, &Renderer::SetSharedMaterials>("Materials")
      .Field<&Renderer::sortingOrder_>("SortingOrder")
      .Field<&Renderer::castsShadows_>("CastsShadows")
      .Field<&Renderer::receivesShadows_>("ReceivesShadows")
      .Property<&Renderer::SharedMaterial, &Renderer::SetSharedMaterial>()
      .AllowNil()
      .Property<&Renderer::LocalBounds>()
      .Property<&Renderer::WorldBounds>()
      .Property<&Renderer::IsVisible>()
      .Method<&Renderer::OwnMaterial>();
}

}  // namespace engine
