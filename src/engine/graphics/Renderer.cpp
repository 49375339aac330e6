#include "engine/graphics/Renderer.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Class.h"

namespace engine {

void Renderer::SetSharedMaterials(std::vector<Held<Material>> materials) {
  materials_ = std::move(materials);
}

void Renderer::SetSharedMaterialAt(size_t index, Material* material) {
  if (index >= materials_.size()) materials_.resize(index + 1);
  materials_[index] = material;
}

Material* Renderer::OwnMaterialAt(size_t index) {
  Material* present = SharedMaterialAt(index);
  const auto isIt = [&](const Ref<Material>& each) { return each == present; };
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
      .Field<&Renderer::SharedMaterials, &Renderer::SetSharedMaterials>("Materials")
      .Field<&Renderer::sortingOrder_>("SortingOrder")
      .Field<&Renderer::castsShadows_>("CastsShadows")
      .Field<&Renderer::receivesShadows_>("ReceivesShadows")
      .Property<&Renderer::SharedMaterial, &Renderer::SetSharedMaterial>("SharedMaterial")
      .Property<&Renderer::LocalBounds>("LocalBounds")
      .Property<&Renderer::WorldBounds>("WorldBounds")
      .Method<&Renderer::OwnMaterial>("OwnMaterial");
}

}  // namespace engine
